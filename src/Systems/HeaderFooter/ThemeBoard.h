#pragma once

#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"

/// The bet board: the panel that rises from a theme's footer and shows what spins at the current bet bring
/// elsewhere in the game. Theme_Board_BaseConfig.h tells how an event gets onto it.
class ThemeBoard : public Node {
public:
    /// False while none of its features is present. The footer then has no tab to open it.
    static bool hasEntries();

    explicit ThemeBoard(BaseSlotControl& theme);

    void toggle() { isOpen_ ? close() : open(); }
    void close();

private:
    struct Entry {
        std::shared_ptr<Theme_Board_BaseConfig> config;
        Handle<Node> item;
        bool isLocked = false;
        double progress = 0, number = 0; // as shown
    };

    void build();
    void open();
    void fit();
    void addFeatures();
    static std::vector<std::shared_ptr<Theme_Board_BaseConfig>> dueEntries();
    bool isTrue() const;
    void addEntries();
    void addEntry(Node& row, const std::shared_ptr<Theme_Board_BaseConfig>& config);
    void addSpecialRows();
    Node& addRow(std::shared_ptr<Node> row, float height);
    Theme_Board_BaseConfig::Item itemOf(const Entry& entry) const;
    void showBet(double seconds);
    void floatRaisedBet(const std::string& icon);

    BaseSlotControl& theme_; // the footer keeps it alive
    std::vector<Entry> entries_;
    float top_ = 0; // of the rows so far
    bool isOpen_ = false;
};
