#pragma once

#include <utility>

namespace keepfront {

// What the opener of a view hands it.
template <class T>
struct ViewData {
    T TypedData;

    ViewData(T data) : TypedData(std::move(data)) {}
    operator const T&() const { return TypedData; }
};

// A view that takes data of exactly this type:
//
//     class SellConfirmView : public BasicWindow, public IViewDataReceiver<SellConfirmViewData> {
//         void SetViewData(const ViewData<SellConfirmViewData>& viewData) override { building = ... }
//
// The data comes after the view's OnEnable and before its Initialize.
template <class T>
class IViewDataReceiver {
public:
    virtual ~IViewDataReceiver() = default;
    virtual void SetViewData(const ViewData<T>& viewData) = 0;
};

}  // namespace keepfront
