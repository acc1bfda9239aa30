#pragma once

#include "engine/scene/Node.h"

/// A line of news on a ribbon across the screen. It leaves by itself, or when the player closes it.
class Banner : public Node {
public:
    /// Shows a banner, replacing the current one.
    static void show(std::string_view message);

    explicit Banner(std::string_view message);

private:
    void leave();
};
