/*
 * Loads a sprite by its address, shows it and then tells the listener. The load is tied to this
 * element, whose OnDestroy releases it.
 */
#include "dormant/ui/AddressableImageController.h"

#include "framework/util/AssetAddressUtils.h"

namespace keepfront {

COMPONENT(AddressableImageController)

void AddressableImageController::OnStart() {
    if (autoSetup) Setup();
}

void AddressableImageController::Setup() {
    if (targetImagePath.empty()) return;
    AssetAddressUtils::Load<Sprite>(this, targetImagePath, [this](Sprite* loaded) {
        // Set before the callback, so that a listener already finds the new sprite in place.
        SetSprite(loaded);
        SafeInvoke(OnLoadingComplete);
    });
}

void AddressableImageController::OnDestroy() { AssetAddressUtils::Release(this); }

}  // namespace keepfront
