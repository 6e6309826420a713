#include "game/flow/title/TitleScreenContext.h"

#include "game/flow/Views.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

Routine TitleScreenContext::ExecuteCode() {
    Views::Open(ViewId::TitleView, BasicWindowDataIn{[this](const BasicWindowDataOut& answer) {
                    if (answer.CloseType == BasicWindowCloseType::No) IsNewGame = false;
                    isTitleOver = true;
                }});
    while (!isTitleOver) co_await NextFrame{};
}

}  // namespace keepfront
