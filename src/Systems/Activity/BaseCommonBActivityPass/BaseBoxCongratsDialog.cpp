/*
 * Plays the opening of a coin box and collects its prizes through the inbox. The constructor fills
 * the prizes and hides them; onShow() then runs a timeline that raises them and at last offers the
 * button and the countdown line. Both lead to onBtnMainClicked(), which sends one request, and the
 * answer goes to handOut(), which closes the dialog.
 */
#include "engine/skeleton/Skeleton.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonUI/CountDownLine.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/ActionTools.h"

namespace {

/// Opens the coin box of a pass that has ended. `data.prizes_data` is the pass's entry in the inbox, where
/// the box stays until it is collected. The result is true when the player has collected.
class BaseBoxCongratsDialog : public CreatorNode {
public:
    BaseBoxCongratsDialog(BasePassControl& ctl, const Value& data)
        : CreatorNode("holiday_pass/ui/box_congrats"), act_id(ctl.getActId()),
          prize_node(root().need("prize_node"))
    {
        root().need<Label>("title.lbl").setText(ActivityLook::of(ctl.getActivityName()).title);
        CommonRewardLayout::fill(prize_node, Rewards::described(data["prizes_data"]["piggy"]),
                                 {.cell = {.size = 220, .outline_color = {90, 22, 0}}, .spacing = 40});
        // The timeline brings these back one by one; the button comes last, with the countdown
        // line.
        for (const char* name : {"title", "prize_node", "kong_btn"}) root().need(name).setVisible(false);
        onClick("root.kong_btn", [this] { onBtnMainClicked(); });
        // A new day closes the dialog without setting a result, so it does not count as collected.
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

private:
    void onShow() override
    {
        showMask(true, 0.2, 225);
        Jukebox::playMusic("chest_open", {.resPath = "holiday_pass/sounds/"});
        auto& chest = root().need<Skeleton>("box_node.box_spine");
        chest.play("ani1", false);
        chest.queue("ani2", true);
        // The divisors are written as 30.0 because 40 / 30 in whole numbers would give 1 second
        // instead of 1.33.
        ActionTools::graduallyShow(root().need("title"), 40 / 30.0);
        // The prizes rise after 52 / 30, about 1.73 seconds, and the line follows 0.6 seconds
        // later, at about 2.33.
        run(sequence(delay(52 / 30.0), call([this] { raisePrizes(); }), delay(18 / 30.0),
                     call([this] { createLineDown(); })));
    }

    void raisePrizes()
    {
        // The place from the layout is kept before the node is moved onto the box, as it is where
        // the prizes fly to.
        Vec2 place = prize_node.position();
        prize_node.setPosition(root().need("box_node").position());
        prize_node.setScale(0);
        prize_node.setOpacity(0);
        prize_node.setVisible(true);
        prize_node.run(together(eased(ease::sineOut, moveTo(0.25, place)),
                                eased(ease::sineOut, scaleTo(0.25, 1)), fadeIn(0.1)));
    }

    void createLineDown()
    {
        root()
            .need("line_node")
            .add(std::make_shared<CountDownLine>(CountDownLine::Options{
                .text = "TAP TO COLLECT", .touchFunc = [this] { onBtnMainClicked(); }}));
        root().need("kong_btn").setVisible(true);
    }

    void onBtnMainClicked()
    {
        // The exchange returns the old value, so the first call passes and later ones stop here.
        // The flag is never reset, so one dialog sends one request.
        if (std::exchange(click_collect, true)) return;
        root().need("line_node").setVisible(false);
        // The answer may come when the dialog is gone or closing, for example after a new day, so
        // it is reached through a handle that is tested first.
        Handle<BaseBoxCongratsDialog> dialog(*this);
        auto answered = [dialog](const Prize& prize) {
            if (dialog && !dialog->isHiding()) dialog->handOut(prize);
        };
        // If the request is dropped without a reply, an empty Prize takes the same path, so an
        // open dialog still reaches handOut().
        InboxControl::getInstance().sendCollectExpire({{"id", act_id}, {"prize_type", "piggy"}},
                                                      {answered, [answered] { answered(Prize()); }});
    }

    void handOut(const Prize& prize)
    {
        // A refusal closes the dialog without the result being set to true.
        if (prize.isRefused()) return hide();
        setResult(true);
        // The dialog hides only when the flight is over, since the prizes start from its own node.
        prize.flyFrom(prize_node, [this] { hide(); }, {.pause = 20 / 60.0});
    }

    const int act_id;
    Node& prize_node;
    bool click_collect = false;
};

const PassPopup passBoxPopup("_box", PassPopup::construct<BaseBoxCongratsDialog>);

} // namespace
