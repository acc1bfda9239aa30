#pragma once

#include "engine/scene/Node.h"

/// A line of news on a ribbon across the screen, which leaves by itself.
class Banner : public Node {
public:
    /// Answers what the player has done: at once, and in place of the current one. It leaves when he closes
    /// the dialog that he is in, or opens another.
    static void show(std::string_view message);
    /// The same for what holds also elsewhere, such as that a prize is safe.
    static void assure(std::string_view message);
    /// Tells news, once nothing else is shown.
    static void announce(std::string message);

    explicit Banner(std::string_view message);

private:
    void makeRoom(); // for the title and the buttons of a dialog that has opened meanwhile
    void leaveWithDialog();

    const Node *dialog_ = nullptr, *hasRoomIn_ = nullptr; // never followed, only compared
};
