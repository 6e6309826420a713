/*
 * Keeps items in a linked list in order of insertion, beside a hash index from key to list
 * position. A lookup goes through the index, a walk through the list, and a change has to touch
 * both. Additions all pass through Place, which the set and the map wrap in their own terms. List
 * nodes don't move, so the positions in the index, and pointers from Find, hold until their item
 * is removed.
 */
#pragma once

// Maps and sets that are walked in the order of insertion. What they hold keeps its address.

#include "engine/core/Hash.h"

#include <initializer_list>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace keepfront {

// What OrderedMap and OrderedSet share: a list of items, and an index by key.
template <class K, class Item>
class Ordered {
public:
    using key_type = K;
    using value_type = Item;
    using iterator = typename std::list<Item>::iterator;
    using const_iterator = typename std::list<Item>::const_iterator;

    Ordered() = default;
    Ordered(std::initializer_list<Item> all) { AddAll(all); }
    // A copied index would point into the other's list, so the items are placed one by one.
    Ordered(const Ordered& other) { AddAll(other); }
    Ordered(Ordered&& other) noexcept { Swap(other); }
    Ordered& operator=(Ordered other) noexcept {
        Swap(other);
        return *this;
    }

    auto begin() { return items.begin(); }
    auto end() { return items.end(); }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    size_t size() const { return items.size(); }
    bool empty() const { return items.empty(); }
    // Order counts: the sets {1, 2} and {2, 1} differ.
    bool operator==(const Ordered& other) const { return items == other.items; }

    bool Contains(const K& key) const { return index.contains(key); }

    bool Remove(const K& key) {
        auto found = index.find(key);
        if (found == index.end()) return false;
        items.erase(found->second);
        // Erased by position, not by key: the key passed in may have lived in the item that is
        // gone by now.
        index.erase(found);
        return true;
    }

    // Answers the item behind the one removed.
    iterator erase(iterator item) {
        // The index goes first, because KeyOf refers to the key inside the node that the next line
        // frees.
        index.erase(KeyOf(*item));
        return items.erase(item);
    }

    void clear() {
        index.clear();
        items.clear();
    }

protected:
    std::list<Item> items;
    std::unordered_map<K, iterator, KeyHash<K>> index;

    static const K& KeyOf(const Item& item) {
        if constexpr (std::is_same_v<K, Item>) {
            return item;
        } else {
            return item.first;
        }
    }

    // The item under the key, and whether it is new.
    std::pair<iterator, bool> Place(Item item) {
        // The end position is a stand-by until the item is in the list. One lookup thus both finds
        // a duplicate and makes room for a new key. For a duplicate the item passed in is dropped
        // and the old one keeps its value and place.
        auto [found, added] = index.try_emplace(KeyOf(item), items.end());
        if (added) found->second = items.insert(items.end(), std::move(item));
        return {found->second, added};
    }

private:
    void AddAll(const auto& all) {
        for (const Item& item : all) Place(item);
    }

    void Swap(Ordered& other) {
        // Positions follow their items when lists are swapped, so each index still fits the list
        // it goes with.
        std::swap(items, other.items);
        std::swap(index, other.index);
    }
};

template <class K>
class OrderedSet : public Ordered<K, K> {
public:
    using Ordered<K, K>::Ordered;

    // False when it was there already.
    bool Add(K key) { return this->Place(std::move(key)).second; }
};

template <class K, class V>
class OrderedMap : public Ordered<K, std::pair<const K, V>> {
public:
    using Ordered<K, std::pair<const K, V>>::Ordered;
    using mapped_type = V;

    V& operator[](const K& key) {
        auto found = this->index.find(key);
        // An absent key is appended with an empty V, so even a mere read through [] can make the
        // map grow.
        return found != this->index.end() ? found->second->second : this->Place({key, V()}).first->second;
    }

    // False when the key was there already; its value stays.
    bool Add(K key, V value) { return this->Place({std::move(key), std::move(value)}).second; }

    V* Find(const K& key) {
        auto found = this->index.find(key);
        return found == this->index.end() ? nullptr : &found->second->second;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }

    V& At(const K& key) {
        if (V* value = Find(key)) return *value;
        throw std::out_of_range("The given key was not present in the dictionary.");
    }
    const V& At(const K& key) const { return const_cast<OrderedMap*>(this)->At(key); }
};

}  // namespace keepfront
