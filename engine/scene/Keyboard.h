#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <string>

/// Sends typed text and keys to the current listener, which is at most one edit box.
class Keyboard {
public:
    struct Key {
        std::string name; // "F1", "A", "Left"
        bool hasShift = false, hasControl = false;
    };
    struct Listener {
        std::function<void(const std::string&)> typed;
        std::function<void(const Key&)> pressed; // all keys, also those whose text is typed
        std::function<void()> lost;              // called when the listener loses the keyboard
    };

    static Keyboard& shared();
    void open(Listener listener);
    void close();
    bool isOpen() const { return isOpen_; }

    void type(const std::string& text);
    /// A key was pressed, or repeats because it is held. Calls `onKey` and perhaps `onConfirm` once for each
    /// press, unless an edit box has the keys.
    void press(const Key& key, bool isRepeat = false);
    std::function<void(const std::string& key)> onKey;
    /// Space or Return was pressed.
    void confirm();
    std::function<void()> onConfirm;

    /// The desktop's clipboard; without a window, one of the program's own.
    void copy(const std::string& text);
    std::string copied() const;

private:
    Listener listener_;
    bool isOpen_ = false;
    std::string copied_;
};
