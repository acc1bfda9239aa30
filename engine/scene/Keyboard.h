#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <string>

/// Sends typed text to the current listener, which is at most one edit box.
class Keyboard {
public:
    struct Listener {
        std::function<void(const std::string&)> typed;
        std::function<void()> erased, entered;
        std::function<void()> lost; // called when the listener loses the keyboard
    };

    static Keyboard& shared();
    void open(Listener listener);
    void close();
    bool isOpen() const { return isOpen_; }

    void type(const std::string& text);
    void erase();
    void enter();
    /// Space or Return was pressed. Calls `onConfirm`, unless an edit box has the keys.
    void confirm();
    std::function<void()> onConfirm;
    /// Any key was pressed. Calls `onKey` with its name ("F1", "A"), unless an edit box has the keys.
    void press(const std::string& key);
    std::function<void(const std::string& key)> onKey;

private:
    Listener listener_;
    bool isOpen_ = false;
};
