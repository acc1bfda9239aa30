#pragma once

#include "engine/core/Scheduler.h"
#include "src/SlotGameTheme/core/ThemeHeader.h"

class Gauge;
class Label;
class LevelUpTip;
class User;

/// The bar at the top of the lobby and of slot themes: the player's coins, chips and level, the store and the
/// menu. Its origin is the middle of the screen's upper edge.
class GameHeader : public ThemeHeader {
public:
    enum class Place { Lobby, Theme };
    explicit GameHeader(Place place);

    void setCoins(double coins) override;
    void addCoins(double before, double amount) override;
    void addChips(double before, double amount) override;
    double flyCoins(Vec2 from, Node& flyNode) override;
    double flyChips(Vec2 from, Node& flyNode) override;

    std::optional<Vec2> levelBarPosition() const override;

    /// The counters as they read now.
    const std::string& coinsText() const;
    const std::string& chipsText() const;
    /// Each adds a copy of its counter to a dialog, over the real one.
    Node& createDisplayOnlyCoinsNode(Node& parent);
    Node& createDisplayOnlyChipsNode(Node& parent);
    /// How the counters write an amount.
    static std::string formatCoins(double coins);
    static std::string formatChips(double chips);

    /// Where the header ends, in the world.
    Vec2 getHeaderReferenceInfo() const;
    void lockHeaderButtons(bool locked) override;
    void loseCoinsReminder(double bet) override;

    /// Coins of a level-up that is being shown and are not in the player's balance yet.
    double levelUpCoins() const;
    /// Pays the coins of all pending level-ups now.
    void payLevelUpCoins();
    void closeMenu();

private:
    void bindButtons();
    void arrangeLowerRow();
    void hideButtons();
    void showButtons();
    void openMenu();
    void refreshLevel(bool hasGrown);
    void refreshExpDoubleTag();
    void showLevelUp();
    void showLevelUpTip();
    Node& copyCounter(const std::string& name, Label& label, Node& parent);
    void raiseCounter(const std::string& name, Label& label);
    static void roll(Label& label, double from, double to);
    static Scheduler::Id landLater(Handle<Label> counter, double (User::*balance)() const, const char* group);
    double fly(Vec2 from, Node& target, Node& flyNode, const char* picture);

    Place place_;
    Handle<Label> coins_, chips_;
    Handle<Gauge> exp_;
    Handle<Node> menu_;
    std::vector<Handle<Node>> hiddenButtons_;
    Handle<LevelUpTip> tip_;
    Scheduler::Id coinsLanding_ = 0, chipsLanding_ = 0; // of the last flight
};
