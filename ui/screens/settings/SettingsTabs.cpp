/*
 * Drives the settings window. One part shows a single page out of several and places the window by
 * where it was opened from; the other shows link buttons and opens their pages in the browser.
 * Both settle on waking what is visible and then answer button actions.
 */
#include "engine/core/Log.h"
#include "engine/platform/Browser.h"
#include "engine/ui/RectTransform.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/flow/Views.h"
#include "ui/toolkit/views/BasicWindow.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

// The pages of the settings, one at a time. During a run the window stands beside the menu of the pause; from
// the title it has a veil of its own, and stands in the middle.
class SettingsTabs : public UiBehaviour {
public:
    std::vector<Ref<SceneObject>> tabs;
    Ref<SceneObject> veil, creditButton;
    Ref<RectTransform> window;
    FIELDS(tabs, veil, creditButton, window)
    ACTIONS(SelectTabs, OnClickCreditButton)

    void SelectTabs(int32_t index) {
        // An index outside the list, such as -1, hides all the pages.
        for (size_t i = 0; i < tabs.size(); i++) tabs[i]->SetActive(static_cast<int32_t>(i) == index);
    }
    void OnClickCreditButton() { GetObject().GetInParents<BasicWindow>()->Open(ViewId::CreditsView); }

private:
    void OnWake() override {
        creditButton->SetActive(Views::IsDrawn(ViewId::CreditsView));
        // Under the pause menu the window keeps the layout it was given, and the veil isn't
        // touched.
        if (ViewManager::Instance().IsViewActive(ViewId::PauseMenuView)) return;
        veil->SetActive(true);
        constexpr float Width = 1755;
        // With both anchors in one point the size delta is the whole size, so Width is the real
        // width and not an offset from the parent.
        window->SetAnchors(Vector2(0.5f), Vector2(0.5f));
        window->SetPivot(Vector2(0.5f));
        window->SetAnchoredPosition(Vector2(0));
        window->SetSizeDelta({Width, window->SizeDelta().y});
    }
};
COMPONENT(SettingsTabs)

// Pages of the makers. What has no address yet isn't shown.
class SettingsLinks : public UiBehaviour {
public:
    Ref<SceneObject> termsButton, privacyButton, discordButton, xButton, redditButton, blueskyButton;
    std::string termsOfUse, privacy, discord, x, reddit, bluesky;
    FIELDS(termsButton, privacyButton, discordButton, xButton, redditButton, blueskyButton, termsOfUse,
           privacy, discord, x, reddit, bluesky)
    ACTIONS(OnClickTermsOfUse, OnClickPrivacy, OnClickDiscord, OnClickX, OnClickReddit, OnClickBlueSky)

    void OnClickTermsOfUse() { Open(termsOfUse); }
    void OnClickPrivacy() { Open(privacy); }
    void OnClickDiscord() { Open(discord); }
    void OnClickX() { Open(x); }
    void OnClickReddit() { Open(reddit); }
    void OnClickBlueSky() { Open(bluesky); }

private:
    void OnWake() override {
        const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
        termsButton->SetActive(!termsOfUse.empty());
        privacyButton->SetActive(!privacy.empty());
        // Needs both the flag in the general settings and an address; the terms and privacy
        // buttons ask for the address alone.
        discordButton->SetActive(settings.discordActive && !discord.empty());
        xButton->SetActive(settings.xActive && !x.empty());
        redditButton->SetActive(settings.redditActive && !reddit.empty());
        blueskyButton->SetActive(settings.blueskyActive && !bluesky.empty());
    }

    static void Open(const std::string& url) {
        // An action that fires without an address leaves a warning and opens no browser.
        if (url.empty()) return Log::Warning("URL is empty.");
        OpenInBrowser(url);
    }
};
COMPONENT(SettingsLinks)

}  // namespace keepfront
