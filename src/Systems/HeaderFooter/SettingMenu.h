#pragma once

#include "engine/scene/Node.h"

/// The menu below the settings button. Its origin is the middle of its upper edge. A tap beside it closes it.
class SettingMenu : public Node {
public:
    SettingMenu(bool isInTheme, std::function<void()> close);

private:
    struct Entry {
        const char* name;
        const char* icon;
        std::function<void()> open;
        int waiting = 0; // the count on its red dot
    };
    std::vector<Entry> entries(bool isInTheme);
    Node& addCell(const Entry& entry);
    size_t layOutCells();
    void addSwitch(const char* name, const char* icon, const char* setting,
                   std::function<void(bool isOn)> switched);
    void addAdvertSwitch();

    std::function<void()> close_;
    std::vector<Node*> cells_;
};
