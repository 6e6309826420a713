/*
 * Gives containers one hasher for keys of many kinds, chosen by type at compile time. Pairs and
 * glm vectors hash their parts one by one and fold them together with MixHash.
 */
#pragma once

// Hashes for keys of all kinds: numbers, texts, enumerations, pairs, vectors, and classes with a Hash().

#include "engine/core/Math.h"

#include <cstddef>
#include <functional>
#include <utility>

namespace keepfront {

// The two sides are treated differently, so that swapped parts usually give another hash.
constexpr size_t MixHash(size_t a, size_t b) { return a ^ (b + 0x9E3779B97F4A7C15u + (a << 6) + (a >> 2)); }

template <class K>
struct KeyHash {
    size_t operator()(const K& key) const {
        // A Hash() of the key's own goes before std::hash.
        if constexpr (requires { key.Hash(); }) {
            return key.Hash();
        } else {
            return std::hash<K>()(key);
        }
    }
};

template <class A, class B>
struct KeyHash<std::pair<A, B>> {
    size_t operator()(const std::pair<A, B>& key) const {
        return MixHash(KeyHash<A>()(key.first), KeyHash<B>()(key.second));
    }
};

template <int Length, class T, glm::qualifier Q>
struct KeyHash<glm::vec<Length, T, Q>> {
    size_t operator()(const glm::vec<Length, T, Q>& key) const {
        size_t hash = 0;
        for (int i = 0; i < Length; i++) hash = MixHash(hash, std::hash<T>()(key[i]));
        return hash;
    }
};

}  // namespace keepfront
