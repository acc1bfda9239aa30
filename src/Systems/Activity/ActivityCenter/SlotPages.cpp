// Two small pages of the events center's slots page.

#include "engine/draw/Sprite.h"
#include "engine/io/Store.h"
#include "engine/scene/Screen.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenter/PageHost.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"

namespace {

/// The lobby's groups of slots to come, one below the other: {cellHeight, dataList, onLoad}.
class LobbyComingSoonNode : public Node {
public:
    LobbyComingSoonNode()
    {
        Node& column = add(std::make_shared<Node>());
        column.add(std::make_shared<Sprite>("lobby/nopack/bg_7.png"))
            .setPosition(0, -500 - std::max(0.0f, Screen::height() - 1280) / 2);
        float offset = 5;
        for (int index = 1;
             const Value& group : Services::value("lobbyMainConfig.getPageShowData", 4).list()) {
            auto cell = std::make_shared<Node>();
            auto height = static_cast<float>(group["cellHeight"].number());
            group["onLoad"]({{"node", std::static_pointer_cast<Object>(cell)},
                             {"dataList", group["dataList"]},
                             {"index", index}});
            column.add(cell).setPosition(0, offset - height / 2);
            offset -= height + (index++ == 3 ? 30 : 20);
        }
        column.setPosition(0, 100 - offset / 2);
        setScale(0.85f);
    }
};

/// Shows reels at both speeds, and leads to the setting.
class FasterSpeedOfSpin : public Node, public ActivityCenterPage {
public:
    FasterSpeedOfSpin()
    {
        CreatorUITools::getInstance().createUi("speed_of_spin/ui/speed_of_spin", *this);
        setScale(0.9f);
        Store::shared().set("has_see_speed_of_spin", 1);
        need<Button>("root.btn_set").onClick([] {
            EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
            PopupController::getInstance().addDialogToPopupFront("setting", {{"from", "btn_speed"}});
        });
    }

    void onActivityCenterShow() override
    {
        Node& root = need("root");
        auto &small = root.need<Skeleton>("small_hand"), &big = root.need<Skeleton>("big_hand"),
             &reels = root.need<Skeleton>("spin_spine");
        small.play("small2", true);
        big.play("big2", true);
        root.stopAll();
        root.run(sequence(delay(0.5), call([&reels] {
                              reels.play("normal", false);
                              reels.queue("stop", false);
                          }),
                          delay(1), call([&small, &big] {
                              small.play("small", false);
                              big.play("big", false);
                          }),
                          delay(0.9), call([&reels] { reels.play("fast", true); })));
    }
};

const ClassRegistry::Entry slotPages[] = {
    ClassRegistry::entryOf<LobbyComingSoonNode>("Systems/Activity/ActivityCenter/ActivityCenterComingNode"),
    ClassRegistry::entryOf<FasterSpeedOfSpin>(
        "Systems/Activity/ActivityCenter/ActivityCenterFasterSpeedOfSpin"),
};

} // namespace
