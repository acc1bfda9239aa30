/*
 * Shows the state of the player's VIP boost and the list of the period's themes, as a page and as
 * a dialog around that page. updateView() does the whole drawing: the constructor calls it once,
 * and four events call it again. It reads the boost through VIPController and the themes from
 * `user.vip`, then hands the rows to a newly built scroll view. The registry entry and the two
 * popups at the end make page and dialog available by name.
 */
#include "engine/scene/Screen.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/Systems/ZezuRerez/RaroDozuvThemeScrollView.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/Popup.h"

#include <climits>

namespace {

/// The events center's page of Zezu Rerez: the state of the VIP boost, and this period's themes.
class ActivityCenterRaroDozuvNode : public Node {
public:
    // The default suits creation outside of a theme; RaroDozuvInfoDialog passes the real state.
    // The flag is passed on to the rows and also affects the list's height.
    explicit ActivityCenterRaroDozuvNode(bool fromTheme = false)
        : fromTheme_(fromTheme),
          root_(add(CreatorUITools::getInstance().createUi("common_theme/RaroDozuv/ui/gm_activity_center"))
                    .need("root"))
    {
        setName("zezu_rerez_page");
        updateView();
        for (const char* event : {EVENTNAMES::STORE::COLLECT_STORE, EVENTNAMES::VIP::ON_VBOOST_EXPIRE,
                                  EVENTNAMES::USER::BLOCKS_REFRESHED, EVENTNAMES::LOBBY::REFRESH_DAY})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { updateView(); }, *this);
    }

private:
    std::vector<RaroDozuvThemeItem::Entry> readThemes(bool isBoosted) const
    {
        Value vip = DataCenter::get("user.vip");
        std::vector<RaroDozuvThemeItem::Entry> rows;
        for (const Value& id : vip["gm_theme"].list()) {
            // The place is the row's number from 1, in the order of the record's list. With
            // gm_count 2, rows 1 and 2 are open and row 3 is locked.
            size_t place = rows.size() + 1;
            // The clamp comes before the cast, since an id beyond the range of int would not
            // survive it; a negative id becomes 0.
            rows.push_back({.themeid = static_cast<int>(std::clamp<int64_t>(id.integer(), 0, INT_MAX)),
                            .isLocked = static_cast<double>(place) > vip["gm_count"].number(),
                            .isVBoost = isBoosted,
                            .unlock_level = VIPController::getGMUnlockLevel(place),
                            .fromTheme = fromTheme_});
        }
        return rows;
    }

    void updateView()
    {
        bool isBoosted = VIPController::getInstance().isVipBoostAvailable();
        // From level 6 on, no place needs a higher level, as getGMUnlockLevel() stops there; the
        // locked state then shows tip2 instead of tip1.
        bool opensAll = VIPController::getInstance().getVipLevel() >= VIPController::kAllGMThemesLevel;
        root_.need<Skeleton>("node_2.zjm").play(isBoosted ? "ani1_1" : "ani1_2", true);
        root_.need("unlock_node").setVisible(isBoosted);
        root_.need("lock_node").setVisible(!isBoosted);
        root_.need("lock_node.tip1").setVisible(!opensAll);
        root_.need("lock_node.tip2").setVisible(opensAll);
        // Started only with a boost, as its label lies in unlock_node, which is hidden otherwise.
        // The period's own countdown below runs in both states.
        if (isBoosted) countDown("unlock_node.time_left", "user.vip.vboost_end");
        countDown("edge_node.time_left", "user.vip.gm_end");

        auto rows = readThemes(isBoosted);
        // 860 inside a theme, whatever the screen, and on screens at least 1460 high; 820 on lower
        // ones outside of themes.
        float height = fromTheme_ || Screen::height() >= 1460 ? 860 : 820;
        Node& content = root_.need("mask.content");
        // The old list must go first, or each refresh would lay another one over it. The rows are
        // built anew with it, so their lock and boost marks follow the record.
        content.removeAllChildren();
        content.add(std::make_shared<RaroDozuvThemeScrollView>(height, rows)).setPosition(0, -10);
        root_.need("steps").setVisible(rows.size() <= 1); // they lie where further rows would
    }

    void countDown(const char* label, const char* endPath)
    {
        // The end is looked up once, when the countdown starts, while the time left is worked out
        // at each call. A new end in the record shows after the next updateView().
        CountDownLabel::start(root_.need<Label>(label), [end = DataCenter::get(endPath)] {
            return ServerClock::getTsLeftTimeNew(end);
        });
    }

    const bool fromTheme_;
    Node& root_;
};

/// The same page as a dialog.
class RaroDozuvInfoDialog : public CreatorNode {
public:
    RaroDozuvInfoDialog() : CreatorNode("common_theme/RaroDozuv/ui/gm_info_dialog")
    {
        root().add(std::make_shared<ActivityCenterRaroDozuvNode>(CurrentScene::inTheme()));
    }

private:
    void playShow() override
    {
        CreatorNode::playShow();
        ActionTools::scaleShow(node().need("default_close"), 0.3);
    }
};

const auto zezuRerezPage = ClassRegistry::entryOf<ActivityCenterRaroDozuvNode>(
    "Systems/Activity/ActivityCenter/ActivityCenterRaroDozuvNode");
// Both names open the same dialog, and both need the common_theme package.
const Popup<RaroDozuvInfoDialog> zezuRerezPopup("gm_info_dialog", {"common_theme"});
const Popup<RaroDozuvInfoDialog> zezuRerezIntro("zezu_rerez_intro", {"common_theme"});

} // namespace
