#pragma once

#include "engine/scene/Node.h"
#include "rules/Achievement/AchievementProgress.h"

class Prize;

/// The row of one achievement: name, seal, progress and rewards of the level that the player works on, and
/// the button that collects it. A derived row overrides steps of the refresh, and calls updatePart() at the
/// end of its own constructor.
class AchievementItemNode : public Node {
public:
    static constexpr Size kSize{700, 200};

    /// With `showHidden` the row shows its achievement as reached, and is only there to be looked at.
    explicit AchievementItemNode(const AchievementState& item, bool showHidden = false);

    const AchievementKey& key() const { return cur_data.ach_key; }
    AchievementStage getState() const { return cur_data.state; }
    bool isCollecting() const { return isCollecting_; }
    /// Takes the achievement's state anew from the controller, and refreshes the row.
    void updateData(bool isAni);
    /// Whether a row below this node can be collected by a tap there, in the world's points.
    static bool isCollectAt(const Node& page, Vec2 point);
    /// The collect buttons no longer take touches.
    void disableButtons();
    /// The "new" badge stays until the row is built again.
    void markAsViewed();

    /// The level's description, with its target in it.
    static std::string describe(const AchievementLevel& level);

protected:
    /// Runs the steps below in their order.
    void updatePart(bool isAni = false);
    virtual void updateNameAndDesc();
    virtual void updateProgress(bool isAni);
    virtual void updateStar();
    virtual void updateSeal();
    virtual void updateHidden();
    virtual void updateReward();
    virtual void updateRedPoint();
    virtual void updateBtn();
    /// The flights of a collect have ended.
    virtual void onCollectAchievementEnd(const Value& reply);

    void setDesc(const std::string& text);
    /// The highest level whose seal the row shows; 0 for none.
    int sealLevel() const;

    AchievementState cur_data;
    Node& root;

private:
    bool isHidden() const { return cur_data.ach_key.id.category == AchievementCategory::Hidden; }
    bool isConcealed() const { return isHidden() && !cur_data.isReached(); }
    double shownProgress() const;
    void playStamp();
    void updateTitle();
    void addNewSpine();
    void collect();
    void sendCollectAchievementPrize();
    void onCollectAchievementPrize(const Prize& prize);

    bool showHidden_;
    bool isCollecting_ = false;
    bool isNext_ = false; // tapped while another row was collecting
};
