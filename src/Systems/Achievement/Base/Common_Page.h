#pragma once

#include "engine/widgets/ListView.h"
#include "rules/Achievement/AchievementProgress.h"

class AchievementItemNode;

/// The main screen's page of "Career", "Events" or "Hidden": a list of rows, centred on the page's origin.
/// What can be collected comes first, what is done last. The order stays until updateView().
class Common_Page : public Node {
public:
    Common_Page(AchievementCategory type, float viewHeight);

    /// The achievements that the page would list now, in their order.
    std::vector<AchievementState> refreshView() const;
    /// Lists them anew and shows the top, once no row is collecting. The achievement of this index comes
    /// first.
    void updateView(std::optional<int> first_show_index = {});
    void setViewHeight(float height);
    /// The main screen calls this when it shows the page again.
    void onEnable();
    /// From 1; null while that row is not built.
    AchievementItemNode* rowAt(int row) const;

private:
    std::shared_ptr<Node> makeRow(int row, const std::shared_ptr<Node>& before) const;
    bool isCollecting() const;
    void checkVisibleAchievements();

    AchievementCategory type_;
    ListView& list_;
    std::vector<AchievementState> items_;
};
