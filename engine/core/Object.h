#pragma once

// Whatever can be destroyed while others still know it: scene objects, components, assets.

#include <cstdint>
#include <string>
#include <type_traits>
#include <utility>

namespace keepfront {

class Object;

// The thin thread between an object and all references to it.
struct Life {
    Object* object;
    uint32_t holders;
};

class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    std::string name;

    // Unique among all objects of this program, never 0.
    int32_t InstanceId() const { return id; }

    // The name of the class, without namespace.
    std::string ClassName() const;

protected:
    // From here on every reference to this object reads as absent.
    void EndLife();

private:
    template <class T>
    friend class Ref;

    Life* life;
    int32_t id;
};

// A reference that reads as absent once its target is destroyed. Also through an interface:
// Ref<IPoolable> follows the object that implements it.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target(target), life(target ? LifeOf(target) : nullptr) { Hold(); }
    Ref(const Ref& other) : target(other.target), life(other.life) { Hold(); }
    Ref(Ref&& other) noexcept
        : target(std::exchange(other.target, nullptr)), life(std::exchange(other.life, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    ~Ref() { Drop(); }

    Ref& operator=(Ref other) noexcept {
        std::swap(target, other.target);
        std::swap(life, other.life);
        return *this;
    }

    T* Get() const { return life && !life->object ? nullptr : target; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    operator T*() const { return Get(); }

private:
    T* target = nullptr;
    Life* life = nullptr;

    static Life* LifeOf(T* target) {
        const Object* object;
        if constexpr (std::is_convertible_v<T*, const Object*>) {
            object = target;
        } else {
            object = dynamic_cast<const Object*>(target);
        }
        return object ? object->life : nullptr;
    }

    void Hold() {
        if (life) life->holders++;
    }

    void Drop() {
        if (life && --life->holders == 0) delete life;
    }
};

}  // namespace keepfront
