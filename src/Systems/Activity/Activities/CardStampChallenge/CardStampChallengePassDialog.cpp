/*
 * Draws the pass: a list of levels with their prizes, the progress to the next level, and a button
 * that either collects everything or leads to a game. shown_ is the state that was drawn last, and
 * refresh() rebuilds the list and the progress only when a new copy differs from it. A tap on a
 * ready prize goes through collectInTurn() to collect(), and isBusy_ holds back redrawing until
 * the answer is there. The controller decides whether the class with or without the deluxe track
 * is built.
 */
#include "engine/core/Text.h"
#include "engine/widgets/ListView.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeController.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Generic/ActivityClock.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/CollectInTurn.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/UICommonButton.h"

namespace {

/// The levels with their tracks. `act_id` of its data is the game from which it was opened.
class CardStampChallengePassDialog : public ActivityBaseDialogCreator {
public:
    using Challenge = CardStampChallengeController;
    using Track = Challenge::Track;

    CardStampChallengePassDialog(const Value& data, bool hasDeluxe)
        : ActivityBaseDialogCreator(Challenge::kName, Challenge::getUiPath("pass"), data),
          hasDeluxe_(hasDeluxe), list_(root().need<ListView>("list"))
    {
        PopupMusic::playInTheme(*this);
        ActivityLook look = ActivityLook::of(activityName);
        Node& dress = root().need("dress");
        ActivityDress::addBackdrop(dress, look, {684, 1164}, {-120, 470}, 620);
        ActivityDress::addHead(dress, look, 480);
        showTimeLeft(root().need<Label>("time_label"), activityName);
        showGame(data["act_id"]);
        addButtons();

        // Has to come before showState(): until the pass is marked as opened, getRedNum() returns
        // the exclamation mark instead of a count, and the choice between the collect and play
        // buttons depends on it.
        challenge_.markOpened();
        // The rows, the first scroll position and showState() all read shown_, so it is set before
        // any of them.
        shown_ = challenge_.getData(true);
        list_.setSpacing(8, 8, 6);
        list_.setRows(static_cast<int>(shown_["prize_list"].length()), kRowHeight,
                      [this](int level, std::shared_ptr<Node>) { return makeRow(level); });
        list_.scrollToRow(firstLevelOfInterest());
        showState();
        // CONSUME_TOKEN is not among these events, although collecting sends it; collect() calls
        // refresh() itself once the answer has come.
        for (const char* event : {EVENTNAMES::ACTIVITY_C::UPDATE_DATA, EVENTNAMES::USER::BLOCKS_REFRESHED,
                                  EVENTNAMES::STORE::CLOSE_PURCHASE_SUCCESS_DIALOG})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { refresh(); }, *this);
    }

private:
    static constexpr float kRowHeight = 150;

    void onCountDownEndDo() override { tellItIsOver(); }

    /// Opened from elsewhere, it shows the first game that runs, and leads there.
    void showGame(const Value& from)
    {
        const CardStampChallengeConfig::ActInfo* game = nullptr;
        // of() gives a row for any id, the first one if it knows none, so the search below has no
        // effect when an id was passed.
        if (from.exists()) game = &CardStampChallengeConfig::of(static_cast<int>(from.integer()));
        // The first row wins that has moves, a controller and an activity that can be played now.
        for (const auto& row : Challenge::getActInfoConfig())
            if (!game && !row.moves.empty() && row.ctl() &&
                ActivityCenterControl::getInstance().canPlay(row.id))
                game = &row;
        Node& token = root().need("game_node.token");
        // The picture is added even if no game was found, then with an empty id; the name, the
        // position and the play button need a game.
        auto& picture = token.add(std::make_shared<Sprite>(
            Reward{RewardKind::Token, 1, game ? std::to_string(game->id) : ""}.picture()));
        picture.setSize({128, 128});
        if (!game) return;
        root().need<Label>("game_node.name").setText(game->title());
        token.setPosition(game->token_pos);
        token.setScale(game->token_scale);
        // When the pass was opened from a game's board, that game is already below, so closing is
        // enough; otherwise its scene is entered. The lambda keeps a pointer into the table of
        // games, which therefore must not grow while the dialog is open.
        UICommonButton::create(root().need("play_node"), {"PLAY",
                                                          [this, game, isBelow = from.exists()] {
                                                              close(true);
                                                              if (auto* controller = game->ctl();
                                                                  controller && !isBelow)
                                                                  controller->enterGameScene();
                                                          },
                                                          0.9});
    }

    void addButtons()
    {
        UICommonButton::create(root().need("collect_node"),
                               {"COLLECT ALL", [this] { openCollectAll(); }, 0.9});
        root().need("deluxe_head").setVisible(hasDeluxe_);
        // Without a deluxe track, the head of the free one moves to the same x that makeRow()
        // gives its cells, so that it stays above them.
        if (!hasDeluxe_)
            return root().need("free_head").setPosition(kLoneTrackX, root().need("free_head").position().y);
        Value offer = challenge_.getData()["product"];
        root().need<Label>("deluxe_head.more").setText(BenefitsNode::coinsLine(offer["benefits"]));
        PurchaseBtn::sell(
            root().need("deluxe_head.buy_node"), offer,
            {.touchFunc = [this] { challenge_.buyDeluxe(); }, .btn_size = 3, .btn_color = "blue"});
    }

    int firstLevelOfInterest() const
    {
        // Stops at the first level with a prize to collect, or at the level the player has reached
        // if there is none. At level 5 with the free prize of level 3 waiting, it gives 3, and
        // with nothing waiting 5. At level 0 it gives 1, the first row.
        int level = 1;
        while (level < shown_["level"].number() && !canCollect(Track::Free, level) &&
               !canCollect(Track::Deluxe, level))
            ++level;
        return level;
    }

    bool canCollect(Track track, int level) const
    {
        // isWaiting() does not look at ownership: a deluxe prize can wait on a reached level
        // before the track is bought, and must not be offered for collection yet.
        return challenge_.ownsTrack(track) && challenge_.isWaiting(track, level);
    }

    std::shared_ptr<Node> makeRow(int level)
    {
        auto row = std::make_shared<Node>();
        row->setName("level_" + std::to_string(level));
        Node& parts =
            row->add(CreatorUITools::getInstance().createUi(Challenge::getUiPath("level"))).need("root");
        parts.need<Label>("step.number").setText(std::to_string(level));
        parts.need("step.reached").setVisible(shown_["level"].number() >= level);
        fillCell(parts.need("free"), Track::Free, level);
        parts.need("deluxe").setVisible(hasDeluxe_);
        if (hasDeluxe_) {
            fillCell(parts.need("deluxe"), Track::Deluxe, level);
        } else {
            parts.need("free").setPosition(kLoneTrackX, 0);
            // The step marker keeps its distance of 185 to the left of the moved cell, which puts
            // it at 50 - 185 = -135.
            parts.need("step").setPosition(kLoneTrackX - 185, 0);
        }
        return row;
    }

    void fillCell(Node& cell, Track track, int level)
    {
        bool isReached = shown_["level"].number() >= level, isReady = canCollect(track, level);
        // A cell is ready, collected or, if neither, locked. Ownership is part of the test because
        // a reached deluxe level is not ready while the track is unbought, and would otherwise be
        // ticked off as collected. With the player at level 4, a free level 2 whose flag is 0
        // counts as collected and level 6 as locked.
        bool isCollected = isReached && challenge_.ownsTrack(track) && !isReady;
        Node& items = cell.need("items");
        CommonRewardLayout::fill(items, Rewards::described(challenge_.getPrize(track, level)),
                                 {.cell = {.size = isReady ? 96.f : 108.f}, .spacing = 4, .maxWidth = 230});
        items.setOpacity(isCollected ? 110 : 255);
        if (isReady) items.setPosition(0, 20);
        cell.need("check").setVisible(isCollected);
        cell.need("lock").setVisible(!isReady && !isCollected);
        auto& button = cell.need<Button>("btn");
        button.setVisible(isReady);
        button.onClick([this, &items, track, level] {
            // The position of the items is taken at the tap and passed by value, since the row may
            // be gone by the time the collection runs. The first function lets collectInTurn() ask
            // whether another one is still under way.
            collectInTurn(
                *this, [this] { return isBusy_; },
                [this, from = items.toWorld({}), track, level] { collect(from, track, level); });
        });
    }

    void showState()
    {
        int level = static_cast<int>(shown_["level"].integer());
        // The limits are used as running totals. With level 2, limits of 100, 250 and 450 and 300
        // tokens, `from` is 250, `spent` 50 and `all` 200, so the bar is a quarter full and the
        // label reads 50 / 200.
        double from = shown_["level_limit"][level].number(), spent = shown_["token"].number() - from,
               all = shown_.has("token") ? shown_["level_limit"][level + 1].number() - from : 0;
        bool isDone = level >= static_cast<int>(shown_["prize_list"].length());
        // `all` is 0 when the state has no token count. The bar is then empty, which avoids a
        // division by zero, and the label is told that its value is not known.
        double share = isDone ? 1 : all > 0 ? spent / all : 0;
        Node& fill = root().need("progress.mask");
        // The mask's width cuts off the bar. The full width is taken from the child, because the
        // mask's own is overwritten by each call.
        fill.setSize({fill.need("fill").width() * static_cast<float>(share), fill.height()});
        auto& count = root().need<Label>("progress.count");
        Known::show(count, isDone || all > 0, isDone ? "COMPLETE" : format("%.0f / %.0f", spent, all));
        root()
            .need<Label>("progress.hint")
            .setText(isDone ? "You have reached every level!"
                            : format("Spend tokens to reach level %d", level + 1));
        // Exactly one of the two buttons shows. getRedNum() also gives 0 when the challenge cannot
        // be played, and then the play button is the one.
        bool hasPrizes = challenge_.getRedNum() > 0;
        root().need("collect_node").setVisible(hasPrizes);
        root().need("play_node").setVisible(!hasPrizes);
        bool isBought = challenge_.isDeluxePurchased();
        // Without a deluxe track, these parts lie in the head that addButtons() has hidden, so
        // their own visibility has no effect.
        for (const char* part : {"buy_node", "more"})
            root().need("deluxe_head").need(part).setVisible(!isBought);
        root().need("deluxe_head.bought").setVisible(isBought);
    }

    void refresh()
    {
        Value state = challenge_.getData(true);
        // The controller's copy is renewed before these tests, even if nothing is redrawn. During
        // a collection the rows stay as they are, and collect() catches up afterwards. An empty
        // state leaves the last drawing in place, and an equal one saves the rebuilding.
        if (isBusy_ || state.empty() || state.sameAs(shown_)) return;
        // Must precede the reload, because makeRow() reads the reached level from shown_.
        shown_ = state;
        list_.reload();
        showState();
    }

    /// The prize flies from a node outside the list, whose rows go when they are scrolled away.
    void collect(Vec2 from, Track track, int level)
    {
        // Tested again, because the state may have changed between the tap and this call, for
        // example when everything was collected in the meantime.
        if (!canCollect(track, level)) return;
        isBusy_ = true;
        Node& source = root().need("fly_node");
        // `from` is in world coordinates, while a node's position is relative to its parent, here
        // the root.
        source.setPosition(root().fromWorld(from));
        auto answered = [self = Handle(*this), &source](const Prize& prize) {
            // `source` is a reference into the dialog's own nodes, so it may be used only after
            // the handle has shown that the dialog still exists.
            if (!self) return;
            // Cleared before refresh(), which would otherwise return without drawing the collected
            // prize.
            self->isBusy_ = false;
            self->refresh();
            if (!prize.isRefused()) prize.flyFrom(source);
        };
        // Both callbacks end in `answered`, so isBusy_ is cleared also when no prize comes; if it
        // stayed set, the pass could neither redraw itself nor open the collect dialog.
        challenge_.sendCollectPass(Challenge::Scope::One, level, false, track,
                                   {answered, [answered] { answered({}); }});
    }

    void openCollectAll()
    {
        if (isBusy_) return;
        PopupController::getInstance().popupDialogDirectly(Challenge::kCollectAllPopup, {},
                                                           [self = Handle(*this)](const Value&) {
                                                               // The callback can come after the pass has been
                                                               // closed, so it has to exist and still be running
                                                               // before it is redrawn.
                                                               if (self && self->isRunning()) self->refresh();
                                                           });
    }

    static constexpr float kLoneTrackX = 50;

    Challenge& challenge_ = Challenge::getInstance();
    const bool hasDeluxe_;
    ListView& list_;
    Value shown_;
    bool isBusy_ = false;
};

template <bool hasDeluxe>
std::shared_ptr<Object> makeStampPass(const Value& data, const Once<>&)
{
    return std::make_shared<CardStampChallengePassDialog>(data, hasDeluxe);
}

std::shared_ptr<CreatorNode> openStampPass(const Value& data)
{
    auto& challenge = CardStampChallengeController::getInstance();
    // Without a state there is nothing to draw, and no popup opens. The new reading also lets
    // getPassDialog() choose the class by the current version.
    if (challenge.getData(true).empty()) return nullptr;
    auto create = challenge.getPassDialog();
    return create ? std::dynamic_pointer_cast<CreatorNode>(create(data, {})) : nullptr;
}

const ClassRegistry::Entry stampPassClasses[] = {
    {"card_stamp_challenge", "CardStampChallengePassDialog", makeStampPass<false>},
    {"card_stamp_challenge", "CardStampChallengePassDialog2", makeStampPass<true>}};
// Both names open the same dialog. openPassDialog() uses the second one and passes the game's id
// along.
const Popup<CardStampChallengePassDialog> stampPassPopups[] = {
    {"card_stamp_challenge", {"card_stamp_challenge", "activity_common"}, openStampPass},
    {"card_stamp_challenge_pass", {"card_stamp_challenge", "activity_common"}, openStampPass}};

} // namespace
