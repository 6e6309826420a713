#include "engine/core/Texts.h"
#include "engine/text/Font.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

// Each language names the typefaces that lend ours the signs they lack.
class LocalizeFont : public UiBehaviour {
public:
    Ref<Font> regular, title, special;
    FIELDS(regular, title, special)

private:
    void OnEnable() override {
        Texts::OnLanguageChange().Add(this, [this] {
            UpdateFontAsset(regular, "UI.Font_Path_Regular");
            if (regular) regular->borrowsNumbers = true;
            UpdateFontAsset(title, "UI.Font_Path_Title");
            UpdateFontAsset(special, "UI.Font_Path_Special");
        });
    }
    void OnDisable() override { Texts::OnLanguageChange().RemoveAll(this); }

    // The regular one has the letters of every language.
    static void UpdateFontAsset(Font* font, const std::string& key) {
        std::vector<std::string> lenders;
        for (const std::string& path : {Texts::Find(key), Texts::Find("UI.Font_Path_Regular")}) {
            if (!std::ranges::count(lenders, path) && Assets::Load<Font>(path)) lenders.push_back(path);
        }
        if (font && !lenders.empty()) font->fallbacks = lenders;
    }
};
COMPONENT(LocalizeFont)

}  // namespace keepfront
