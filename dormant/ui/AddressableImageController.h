#pragma once

#include "engine/ui/Picture.h"

namespace keepfront {

// A picture that is loaded when it is needed, and let go with its element.
class AddressableImageController : public Picture {
public:
    bool autoSetup = false;  // in its first frame
    std::string targetImagePath;
    FIELDS_OF(Picture, autoSetup, targetImagePath)

    std::function<void()> OnLoadingComplete;
    void Setup();

protected:
    void OnStart() override;
    void OnDestroy() override;
};

}  // namespace keepfront
