#pragma once

#include <memory>
#include <stdexcept>

/// Base of everything that a Value may refer to and that others hold weakly: nodes, controllers, services.
class Object : public std::enable_shared_from_this<Object> {
public:
    virtual ~Object() { --alive_; }

    /// The number of live objects, for leak checks.
    static size_t alive() { return alive_; }

protected:
    Object() { ++alive_; }
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

private:
    template <class T>
    friend class Handle;

    /// A token that expires with the object. It needs no shared owner, so it works in constructors too.
    std::weak_ptr<const void> life() const
    {
        if (!life_) life_ = std::make_shared<char>();
        return life_;
    }
    /// True while the object is being destroyed, after its last owner released it.
    bool isEnding() const
    {
        auto owner = weak_from_this();
        std::weak_ptr<const Object> never;
        bool wasOwned = owner.owner_before(never) || never.owner_before(owner);
        return wasOwned && owner.expired();
    }

    mutable std::shared_ptr<const void> life_;
    static inline size_t alive_ = 0;
};

/// A weak reference to test before use: `if (icon_) icon_->setVisible(true);` Using an expired handle throws,
/// so a forgotten test is an error report and never a crash.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T& object) : life_(object.life()), pointer_(&object) {}
    template <class U>
    Handle(const std::shared_ptr<U>& object)
    {
        if (object) *this = Handle(static_cast<T&>(*object));
    }

    T* get() const { return life_.expired() || pointer_->isEnding() ? nullptr : pointer_; }
    explicit operator bool() const { return get(); }
    T* operator->() const { return &require(); }
    T& operator*() const { return require(); }
    /// Returns an owning pointer; empty when the object is gone or has no shared owner yet.
    std::shared_ptr<T> lock() const
    {
        auto owner = get() ? pointer_->weak_from_this().lock() : nullptr;
        return owner ? std::shared_ptr<T>(owner, pointer_) : nullptr;
    }
    bool operator==(const Handle& other) const { return get() == other.get(); }
    /// Orders handles, also expired ones: two refer to the same object when neither is before the other.
    bool before(const Handle& other) const { return life_.owner_before(other.life_); }

private:
    T& require() const
    {
        if (T* object = get()) return *object;
        throw std::runtime_error("an object was used after it was gone");
    }

    std::weak_ptr<const void> life_;
    T* pointer_ = nullptr;
};
