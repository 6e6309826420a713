/*
 * Closing a view, also by going back, asks the manager to remove it by id.
 */
#include "ui/toolkit/views/BaseView.h"

#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

bool BaseView::Back() {
    Close();
    return true;
}

void BaseView::Close() { ViewManager::Instance().RemoveView(ViewID(), closeCallback); }

}  // namespace keepfront
