#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassSidebarItem.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// The icon of every holiday pass. It shows the level and the rank; its red point counts the rewards that
/// wait, or else tells of a leaderboard that the player has not seen today.
class HolidayPassIcon : public BasePassSidebarItem {
public:
    explicit HolidayPassIcon(BasePassControl& pass)
        : BasePassSidebarItem(pass.getActivityName()), ctl(pass),
          marks_(root().add(CreatorUITools::getInstance().createUi("sidebar/ui/pass_marks")))
    {
        _addListener();
        registerRedPoint({.func = [this] { return countNews(); }, .relate_node = &root()});
        showMarks();
        EventCenter::registerObjectEvent(
            EVENTNAMES::ACTIVITY_C::UPDATE_DATA,
            [this](const Value& changed) {
                if (!changed.has("act_id")) showMarks(); // a spin's tokens count once they have jumped in
            },
            *this);
    }

    void on_enter_btn_clicked() override { ctl.openPassMainDialog({{"from", "sidebar"}}); }
    void refreshRankView(const Value&) override { showMarks(); }
    /// The level grows as the tokens land.
    void onFlyTokenStart(const ChallengeFlight& tokens) override
    {
        showLevel(ctl.getLevelBefore(tokens.delta_count));
    }

private:
    int getCanCollectPass() const override { return ctl.getCanCollectPass(); }

    void updateWithData() override
    {
        BasePassSidebarItem::updateWithData();
        showMarks();
    }

    int countNews() const
    {
        if (int rewards = ctl.getCanCollectNum()) return rewards;
        bool isRanked = ctl.getLevel() >= HolidayPassRows::kRankLevel;
        return isRanked && !ctl.isTodayEnteredRank() ? RedPointTools::kExclamation : 0;
    }

    void showMarks()
    {
        int64_t rank = ctl.getRankInfo().at("focus.placing").integer();
        showLevel(ctl.getLevel());
        marks_.need("rank").setVisible(rank >= 1 && rank <= 100);
        marks_.need<Label>("rank.lbl").setText("#" + std::to_string(rank));
    }

    void showLevel(int level)
    {
        marks_.need("level").setVisible(level > 0);
        marks_.need<Label>("level.lbl").setText(std::to_string(level));
    }

    BasePassControl& ctl;
    Node& marks_;
};

const PassClass holidayPassIcon("SidebarItem",
                                [](BasePassControl& ctl, const Value&) -> std::shared_ptr<Node> {
                                    return std::make_shared<HolidayPassIcon>(ctl);
                                });

} // namespace
