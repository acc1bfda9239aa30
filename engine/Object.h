#pragma once

#include <memory>
#include <stdexcept>

/// Base of everything that a Value may refer to and that others hold weakly: nodes, controllers, services.
class Object : public std::enable_shared_from_this<Object> {
public:
    virtual ~Object() = default;

protected:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
};

/// A weak reference that is asked before use: `if (icon_) icon_->setVisible(true);`
/// Using one whose object is gone throws, so a forgotten question is an error report and never a crash.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    template <class U>
    Handle(const std::shared_ptr<U>& owner) : object_(owner), pointer_(owner.get())
    {
    }
    /// Only for objects that a shared_ptr owns already, never in their constructor.
    Handle(T& object) : object_(object.weak_from_this()), pointer_(&object) {}

    T* get() const { return object_.expired() ? nullptr : pointer_; }
    explicit operator bool() const { return !object_.expired() && pointer_; }
    T* operator->() const { return &require(); }
    T& operator*() const { return require(); }
    std::shared_ptr<T> lock() const
    {
        auto owner = object_.lock();
        return owner ? std::shared_ptr<T>(owner, pointer_) : nullptr;
    }
    bool operator==(const Handle& other) const { return get() == other.get(); }

private:
    T& require() const
    {
        if (!*this) throw std::runtime_error("an object was used after it was gone");
        return *pointer_;
    }

    std::weak_ptr<const Object> object_;
    T* pointer_ = nullptr;
};
