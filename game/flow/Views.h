#pragma once

#include "ui/toolkit/views/ViewManager.h"

#include <any>

namespace keepfront {

// What the player is asked and told. The flow opens views by their ids, with typed data, and goes on when
// they answer through it. The view manager shows them. Those that nobody has drawn yet, and all of them when
// a script plays, wait here: whoever plays looks at what is open, and answers:
//
//     if (auto* view = Views::Data<SendWaveViewData>(ViewId::SendWaveView)) view->OnSendWave();
class Views {
public:
    // One that is open already gets the new data.
    template <class T>
    static void Open(int32_t view, T data) {
        if (!IsDrawn(view)) return Hold(view, std::make_any<T>(std::move(data)));
        ViewManager& views = ViewManager::Instance();
        views.IsViewActive(view) ? views.UpdateData(view, std::move(data))
                                 : views.AddView(view, std::move(data));
    }
    static void Open(int32_t view);
    static void Close(int32_t view);
    static bool IsOpen(int32_t view);
    static bool IsDrawn(int32_t view);  // somebody has written it
    // While the player chooses a reward he may look at the board, but neither buys nor sells.
    static bool IsRewardOpen();

    // Of a view that waits here; otherwise nothing.
    template <class T>
    static T* Data(int32_t view) {
        return std::any_cast<T>(Find(view));
    }

    // From now on a script answers, and nothing is drawn.
    static void AnswerByScript();

private:
    static void Hold(int32_t view, std::any data);
    static std::any* Find(int32_t view);
};

}  // namespace keepfront
