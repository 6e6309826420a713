#pragma once

#include <cstdint>
#include <vector>

namespace keepfront {

// A list that may change while it is walked: a walk skips at once what is removed, and leaves out what is
// added. An Item is copied cheaply, reads false when it is empty, and knows where its number in the list is
// kept.
template <class Item>
class WalkedList {
public:
    void Add(Item item) {
        item.Slot() = static_cast<int32_t>(items.size());
        items.push_back(std::move(item));
    }

    void Remove(int32_t& slot) {
        items[std::exchange(slot, -1)] = Item();
        gaps++;
        if (walks == 0) CloseGaps();
    }

    const Item& operator[](int32_t slot) const { return items[slot]; }
    Item& operator[](int32_t slot) { return items[slot]; }

    // Calls `visit` for those that pass `test`, in the order in which they were added.
    template <class Test, class Visit>
    void Each(Test test, Visit visit) {
        Walk walk{*this};
        for (size_t i = 0, end = items.size(); i < end; i++) {
            if (!items[i] || !test(std::as_const(items[i]))) continue;
            Item item = items[i];
            visit(item);
        }
    }

private:
    std::vector<Item> items;
    size_t gaps = 0;
    int walks = 0;

    struct Walk {
        WalkedList& list;
        explicit Walk(WalkedList& list) : list(list) { list.walks++; }
        ~Walk() {
            if (--list.walks == 0) list.CloseGaps();
        }
    };

    // Only once they are many: removing must stay cheap.
    void CloseGaps() {
        if (gaps <= items.size() / 2) return;
        std::erase_if(items, [](const Item& item) { return !item; });
        for (size_t i = 0; i < items.size(); i++) items[i].Slot() = static_cast<int32_t>(i);
        gaps = 0;
    }
};

}  // namespace keepfront
