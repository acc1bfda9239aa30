#pragma once

#include <cstddef>
#include <list>
#include <utility>

/// First in, first out, and open at both ends. Walk it from head to tail with a range-for.
template <class T>
class MirtQueue {
public:
    void enQueue(T value) { values_.push_back(std::move(value)); }
    /// Puts the value ahead of all others.
    void push(T value) { values_.push_front(std::move(value)); }
    /// Takes the head; an empty T when there is none.
    T deQueue()
    {
        if (isEmpty()) return {};
        T head = std::move(values_.front());
        values_.pop_front();
        return head;
    }
    T peek() const { return isEmpty() ? T() : values_.front(); }
    T peekLast() const { return isEmpty() ? T() : values_.back(); }

    size_t getSize() const { return values_.size(); }
    bool isEmpty() const { return values_.empty(); }
    void clear() { values_.clear(); }
    /// Removes the values for which the test returns true, from head to tail.
    template <class Test>
    void iterateDelete(Test test)
    {
        values_.remove_if(std::move(test));
    }

    auto begin() const { return values_.begin(); }
    auto end() const { return values_.end(); }

private:
    std::list<T> values_; // stays valid while it is walked and added to
};
