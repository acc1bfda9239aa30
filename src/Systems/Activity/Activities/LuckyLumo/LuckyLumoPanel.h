#pragma once

#include "engine/widgets/ListView.h"

class LuckyLumoController;

/// The lower part of the raffle's screen: the missions or the winners of the draws, and the player's rank.
class LuckyLumoPanel {
public:
    enum class Page { Missions, Winners };

    /// `panel` is the layout's node of that name, and outlives this object.
    LuckyLumoPanel(LuckyLumoController& raffle, Node& panel);

    void turnTo(Page page);
    void refresh();
    /// The draws of "TODAY" are then those of "YESTERDAY".
    void refreshAfterMidnight();
    void setHeight(float height);
    /// Asks the server. `shown` is called only when it answers.
    void updateRank(std::function<void()> shown = {});

private:
    struct Row {
        float height;
        std::function<std::shared_ptr<Node>()> make;
    };
    std::shared_ptr<Node> makeRow(const std::string& layout) const;
    void addMissions();
    void addWinners();
    void addNotice(const std::string& text, const char* button = nullptr, const char* dialogKey = nullptr);
    std::shared_ptr<Node> makeMission(const Value& mission, bool isWaiting, bool isCurrent) const;
    std::shared_ptr<Node> makeWinner(const Value& winner) const;
    void showRank() const;

    LuckyLumoController& raffle_;
    Node &panel_, &tabs_; // the guide lifts the tabs out of the panel
    ListView& list_;
    std::vector<Row> rows_;
    Page page_ = Page::Missions;
    int64_t refreshedAt_ = 0;
};
