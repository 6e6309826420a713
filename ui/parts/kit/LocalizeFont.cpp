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
            UpdateFontAsset(regular, "UI.Font_Path_Regular");  // has the letters of every language
            if (regular) regular->borrowsNumbers = true;
            UpdateFontAsset(title, "UI.Font_Path_Title");
            UpdateFontAsset(special, "UI.Font_Path_Special");
        });
    }
    void OnDisable() override { Texts::OnLanguageChange().RemoveAll(this); }

    static void UpdateFontAsset(Font* font, const std::string& key) {
        const std::string &path = Texts::Find(key), &regular = Texts::Find("UI.Font_Path_Regular");
        if (!font || !Assets::Load<Font>(path)) return;
        font->fallbacks = {path};
        if (path != regular) font->fallbacks.push_back(regular);
    }
};
COMPONENT(LocalizeFont)

}  // namespace keepfront
