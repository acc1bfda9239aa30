#pragma once

#include "engine/scene/Node.h"

#include <vector>

class CreatorNode;

/// A line of news on a ribbon across the screen, which leaves by itself.
class Banner : public Node {
public:
    /// Answers what the player has done: at once, and in place of the current one. It leaves with the dialog
    /// that he is in.
    static void show(std::string_view message);
    /// The same for what holds also when he has closed the dialog, such as that a prize is safe.
    static void assure(std::string_view message);
    /// Tells news, once nothing else is shown.
    static void announce(std::string message);

    explicit Banner(std::string_view message);

private:
    void leaveWithDialog();
    /// For a dialog that has opened meanwhile. Who has had time to read the banner has gone on to that
    /// dialog, so the banner leaves; else it keeps clear of the title and the buttons.
    void makeRoom();

    std::vector<Handle<CreatorNode>> dialogsBefore_;
    Handle<CreatorNode> dialog_, hasRoomIn_;
    const double shownAt_;
};
