/*
 * Drives a mini-game's main dialog around one flag, `isBusy_`. beginMove() and openOver() set it,
 * and settle() clears it, redraws from the stored state and then lets goOn(), the player's waiting
 * tap or onIdle() go ahead. In between, awaitMove() filters the server's answer, and finishMove()
 * splits the prize into what flies at once and what the milestone dialogs pay. leaveLevel() then
 * leads back to settle() or closes the board. `turn_` changes at each of these steps, so that a
 * watch on an old move cannot touch a later one.
 */
#include "src/Systems/Activity/Boards/GameBoard.h"

#include "engine/core/Asked.h"
#include "engine/core/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeController.h"
#include "src/Systems/Activity/Boards/CatalogButton.h"
#include "src/Systems/Activity/Boards/Dialogs/TokenShopDialog.h"
#include "src/Systems/Activity/Boards/MoveWatch.h"
#include "src/Systems/Activity/Boards/PrizeTrack.h"
#include "src/Systems/Activity/Generic/ActivityClock.h"
#include "src/Systems/Activity/MiniGame/MiniGameEvents.h"
#include "src/Systems/CommonUI/Multipliers.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/RedPointTools.h"

#include <cmath>

// The members refer to nodes of the frame, so the base class must have loaded it before they are
// initialised. The game's own layout needs a node `root`.
GameBoard::GameBoard(MiniGameController& game, std::string_view stageLayout, const Value& data)
    : ActivityScreen(game.getActivityName(), "game_boards/ui/frame", data), game_(game),
      stage_(&root().need("stage").add(CreatorUITools::getInstance().createUi(stageLayout)).need("root")),
      track_(root().need("top.track_node").add(std::make_shared<PrizeTrack>(game))),
      tokens_(root().need<Label>("top.tokens.count"))
{
    useCommonResolution = false;
    Node& top = root().need("top");
    showTimeLeft(top.need<Label>("time.label"), activityName);
    root().need<Sprite>("background").setPicture(game.getPicturePath("background.png"));
    top.need<Sprite>("logo").setPicture(game.getPicturePath("logo.png"));
    top.need<Sprite>("tokens.icon").setPicture(game.getIconPath());
    top.need("stamp_node").add(CardStampChallengeController::createEntrance(activityID));
    top.need("star_node").setVisible(game.descriptor().hasMultiplier);
    top.need("tokens").setVisible(game.descriptor().spendsTokens);
    top.need("track_node").setVisible(game.getMaxLevel() > 0);
    top.need("star_node")
        .add(std::make_shared<ChooseMultiStar>(1, [this] { game_.onClickChooseMultiStar(); }))
        .setName("star");
    LabelNumRoll::of(tokens_).nrInit(0, 25, [](double count) { return FONTS::format(count, true); });

    onClick("root.top.btn_close", [this] { close(); });
    onClick("root.top.btn_rules", [this] { game_.openDialogByKey("RULE_DIALOG"); });
    onClick("root.top.tokens.btn_more", [this] { openAfterMove("CHIPS_BUY_TOKEN_DIALOG"); });
    onClick("root.top.btn_levels", [this] {
        game_.openDialogByKey("CHOOSE_LEVEL_DIALOG");
    }).setVisible(game.hasDialog("CHOOSE_LEVEL_DIALOG"));
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_C::UPDATE_DATA,
        [this](const Value& changed) {
            // A busy board skips the update, because settle() shows the stored state at the end
            // anyway. An event without `act_id` counts as meant for this board.
            if (!isBusy_ && isCounted_ && changed["act_id"].number(activityID) == activityID) settle();
        },
        tokens_);
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_C::ON_CHOOSE_MUL,
        [this](const Value& choice) {
            // Does not ask for `isBusy_`, since chooseMultiplier() keeps the board busy while the
            // choice is made. It only draws; the chooser's closing callback settles.
            if (!isCounted_ || choice["act_id"].number() != activityID) return;
            showFrame(); // with the chosen prizes before the chooser gives way
            showState();
        },
        tokens_);
    if (game.hasDialog("CATALOG_DIALOG")) addCatalog();
    keepTaps();
    onScreenResize();
}

/// The prize track makes room for the book.
void GameBoard::addCatalog()
{
    Node& top = root().need("top");
    for (const char* name : {"track_node", "btn_levels"}) {
        top.need(name).setScale(0.84f);
        top.need(name).setPosition(-56, top.need(name).y());
    }
    catalog_ = &top.add(std::make_shared<CatalogButton>(game_, [this] { openAfterMove("CATALOG_DIALOG"); }));
    catalog_->setPosition(298, top.need("track_node").y());
}

/// A tap counts also when the board was drawn anew under the finger: for the button that has taken the place.
void GameBoard::keepTaps()
{
    // The name is kept beside the handle because it must outlast the button. A button "btn" under
    // "box_3" is remembered as "box_3.btn".
    struct Held {
        Handle<Button> button;
        std::string name;
    };
    auto nameOf = [](const Button& button) { return button.parent()->name() + "." + button.name(); };
    auto held = std::make_shared<Held>();
    auto began = [held, nameOf](const Touch&) {
        auto* button = dynamic_cast<Button*>(Stage::shared().touches().lastTaker());
        if (button) *held = {*button, nameOf(*button)};
        return button != nullptr;
    };
    auto ended = [this, held, nameOf](const Touch& touch) {
        constexpr float kTapRange = 30;
        // A button that is still running handles its own click, and a second one from here would
        // count the tap twice. A finger that has moved more than 30 is dragging, not tapping.
        if ((held->button && held->button->isRunning()) || touch.moved().length() > kTapRange) return;
        Button* heir = BoardKit::buttonAt(stage(), touch.position);
        if (heir && heir->isTouchable() && nameOf(*heir) == held->name) heir->click();
    };
    root().need("stage").setTouch({.began = began,
                                   .moved = {},
                                   .ended = ended,
                                   .cancelled = {},
                                   .swallows = false,
                                   .watchesInside = true});
}

// --- Opening and closing ---

void GameBoard::onShowStart()
{
    // Marks that the dialog count was raised, so that onExit() lowers it once, and not at all for
    // a board that was never shown.
    isCounted_ = true;
    game_.addDialogCount();
    game_.playBgMusic();
    LabelNumRoll::of(tokens_).nrSetCurValue(game_.getCurToken()); // it rolls up to what was earned since
    showFrame();
    showState();
}

void GameBoard::onCovered()
{
    // The board's own dialogs cover it too, but openOver() has made it busy by then, and their
    // callbacks go on with the move.
    if (isBusy_) return;
    beginBooster(); // of a card that he left before he had seen it
    settle();
}

void GameBoard::onExit()
{
    if (std::exchange(isCounted_, false)) {
        game_.reduceDialogCount();
        game_.recoverLastMusic();
    }
    ActivityScreen::onExit();
}

void GameBoard::onScreenResize()
{
    constexpr float kTopHeight = 350, kFullSizeFrom = 1250, kButtonPlace = 306;
    // At a height of 1000 the top shrinks to 0.8 and takes 280. The stage then moves down by 140
    // and shrinks to 720 / 1100, about 0.65. Nothing grows beyond its full size except the
    // background, which must cover the screen.
    float height = Screen::height(), topScale = std::min(1.f, height / kFullSizeFrom);
    Node &top = root().need("top"), &holder = root().need("stage"), &background = root().need("background");
    top.setPosition(0, height / 2);
    top.setScale(topScale);
    for (float side = -1; const char* button : {"btn_rules", "btn_close"}) { // in the corners
        // The top's own scale is divided out, so the buttons stay 306 from the middle of the
        // screen: at 0.8 they stand at 382.5 within the top.
        top.need(button).setPosition(side * kButtonPlace / topScale, top.need(button).y());
        side = 1;
    }
    fillScreen(kTopHeight * topScale);
    holder.setPosition(0, -kTopHeight * topScale / 2);
    holder.setScale(std::min(1.f, (height - kTopHeight * topScale) / kStage.height));
    background.setScale(std::max({1.f, height / background.height(), Screen::width() / background.width()}));
}

float GameBoard::stageWidth() const
{
    // In the stage's own units: a screen 1000 wide gives 1250 when the stage is scaled to 0.8.
    return Screen::width() / root().need("stage").scale().x;
}

float GameBoard::growBeside(Node& part, Size size, Vec2 place, float column, float row) const
{
    bool isWide = isStageWide();
    // The tighter of height and width decides. On a stage 1600 wide, a part of 600 x 500 with a
    // column of 400 and a row of -100 gets min(1000 / 500, 1200 / 600) = 2. It stands at (-200,
    // -50), its right edge is at 400, and the column's middle at 600 is returned.
    float scale =
        isWide ? std::min((kStage.height - std::abs(row)) / size.height, (stageWidth() - column) / size.width)
               : 1;
    part.setScale(scale);
    part.setPosition(isWide ? Vec2{-column / 2, row / 2} : place);
    return isWide ? scale * size.width / 2 : 0;
}

// --- The frame ---

void GameBoard::showFrame()
{
    showTokens(game_.getToken());
    root().need<ChooseMultiStar>("top.star_node.star").setMultiplier(game_.getChoseMulti());
    track_.show();
    if (catalog_) catalog_->show();
    Node& light = root().need("top.tokens.light");
    root().need("top.tokens.booster").setVisible(game_.hasBooster());
    light.setVisible(game_.hasBooster());
    // showFrame() runs after every move, so the light is created only while its node is still
    // empty.
    if (light.isVisible() && light.children().empty()) game_.createSpine("token_light", light);
    bool hasOffers = TokenShopDialog::hasOffers(game_);
    root().need("top.tokens.btn_more").setVisible(hasOffers);
    RedPointTools::updateCommonRedSpine(root().need("top.tokens.new_offers"),
                                        hasOffers && game_.isFirstOpenBooster(), 0.7f);
}

void GameBoard::showTokens(double count)
{
    auto& roll = LabelNumRoll::of(tokens_);
    // Compares with the count last shown. A rise from 20 to 50 rolls, a fall from 50 to 45 is set
    // at once, and an equal count leaves a running roll alone. updateToken() comes last, as it
    // replaces the number compared with.
    if (count > game_.getCurToken()) {
        roll.nrStartRoll({}, count, 0.6);
    } else if (count < game_.getCurToken()) {
        roll.nrOverRoll();
        roll.nrSetCurValue(count);
    }
    game_.updateToken(count);
}

void GameBoard::settle()
{
    if (isHiding()) return;
    // Ends the watch of the move that is over, whose condition compares this number.
    ++turn_;
    if (game_.isEmptyData()) {
        if (leftTime() <= 0) onCountDownEndDo(); // else the player has switched to another game
        return close(true);
    }
    // Returns with the board still busy if it was, so no tap gets through before a multiplier is
    // chosen.
    if (game_.isNeedChooseMul()) return chooseMultiplier();
    // Cleared before goOn(), which may set it again by beginning a move or a dialog. In that case
    // neither the waiting tap nor onIdle() gets its turn below.
    isBusy_ = false;
    showFrame();
    showState();
    // What follows a move, also when the player has just closed a dialog that belongs to it.
    Asked byItself(false);
    auto wanted = std::exchange(wanted_, {}); // forgotten when the move has more to show
    goOn();
    if (!isUppermost()) wanted = {}; // he has opened the rules meanwhile
    if (!isBusy_) wanted ? wanted() : onIdle();
}

void GameBoard::afterMove(std::function<void()> wanted)
{
    constexpr double kDoubleClick = 0.6;
    constexpr float kSamePlace = 30;
    if (!isBusy_) return wanted();
    const Touches& touches = Stage::shared().touches();
    bool isNewTap = touches.touchedAt() > movedAt_; // else it is what the tap before the move still wants
    bool isNear = (touches.touchedWhere() - movedFrom_).length() <= kSamePlace;
    // After a move begun at 10.0, a tap on the same place at 10.3 is the second half of a double
    // click and is dropped. One at 10.8, or one at 10.2 more than 30 away, is kept and replaces
    // any earlier wish.
    if (!isNewTap || !isNear || Clock::now() - movedAt_ > kDoubleClick) wanted_ = std::move(wanted);
}

void GameBoard::openAfterMove(const char* dialogKey)
{
    afterMove([this, dialogKey] { openOver(dialogKey, {}, [this](const Value&) { settle(); }); });
}

void GameBoard::openOver(std::string_view dialogKey, const Value& data,
                         std::function<void(const Value&)> then)
{
    if (!game_.hasDialog(dialogKey)) return then({});
    // Closing the dialog does not free the board. Each `then` must lead to settle(), to another
    // dialog or to close(), or the board stays busy.
    isBusy_ = true;
    // The player may take his time with a dialog, so the watch of the move stops counting here.
    ++turn_;
    BoardKit::openOver(game_, *this, dialogKey, data, [this, then = std::move(then)](const Value& result) {
        wanted_ = {}; // what he tapped for before it opened is long past
        then(result);
    });
}

bool GameBoard::guide(int step, Node& node, const std::string& text)
{
    bool hasOrder = game_.descriptor().guideForm != MiniGameDescriptor::GuideForm::Bits;
    // In the ordered forms a step also counts as seen when a later one was shown: after step 3,
    // step 2 is refused. With Bits each step stands for itself.
    if (hasOrder ? !guided_.empty() && step <= *guided_.rbegin() : guided_.contains(step)) return false;
    if (game_.hasSeenGuide(step)) return false;
    // Noted before the dialog opens, so that the onIdle() after it does not point at the same step
    // again.
    guided_.insert(step);
    openOver("GUIDE_DIALOG", {{"node", Value(node.shared_from_this())}, {"text", text}},
             [this, step](const Value&) {
                 game_.markGuideSeen(step);
                 settle();
             });
    return true;
}

// --- Moves ---

bool GameBoard::isUppermost() const
{
    auto dialogs = PopupController::getInstance().openDialogs();
    return !dialogs.empty() && dialogs.back().get() == this;
}

bool GameBoard::beginMove(double plays)
{
    if (isBusy_ || isHiding()) return false;
    // With 10 tokens at 3 a play, two plays leave 4, while four would leave -2 and bring up the
    // offer instead.
    double left = game_.getToken() - plays * game_.getTokenPerConsume();
    if (left < 0) {
        offerTokens();
        return false;
    }
    isBusy_ = true;
    ++turn_;
    movedAt_ = Clock::now();
    movedFrom_ = Stage::shared().touches().touchedWhere();
    // The counter falls before the server has answered. If the move fails, settle() puts the
    // stored count back.
    showTokens(left);
    BoardKit::pulse(root().need("top.tokens.icon"));
    BoardKit::playSound("move");
    return true;
}

bool GameBoard::extendMove(double plays)
{
    // Starts from the shown count, which already lacks the plays taken off during this move; the
    // stored one may not reflect them yet.
    double left = game_.getCurToken() - plays * game_.getTokenPerConsume();
    if (left < 0) return false;
    showTokens(left);
    BoardKit::playSound("move");
    return true;
}

void GameBoard::offerTokens()
{
    Asked byItself(false); // he has tapped for a move, and may still see the last one's result
    ActionTools::redBlinkNode(tokens_);
    bool hasNotice = game_.hasDialog("TOKEN_SALE_DIALOG");
    if (!hasNotice && !TokenShopDialog::hasOffers(game_)) return Banner::show(BoardKit::tokenSource(game_));
    // "spin" leaves for the slots and "chips" goes on to the shop. Any other result, also that of
    // a closed shop, frees the board.
    openOver(hasNotice ? "TOKEN_SALE_DIALOG" : "CHIPS_BUY_TOKEN_DIALOG", {}, [this](const Value& choice) {
        if (choice == "spin") return goToReels();
        if (choice != "chips") return settle();
        openOver("CHIPS_BUY_TOKEN_DIALOG", {}, [this](const Value&) { settle(); });
    });
}

void GameBoard::goToReels()
{
    setResult("spin");
    close(true);
    if (CurrentScene::isInLobby()) LobbyThemeControl::getInstance().enterFavourite();
}

Once<Prize> GameBoard::awaitMove(std::function<void(const Prize&)> play)
{
    Handle<Node> self(*this);
    // `game` is captured on its own because the answer may arrive when the board is gone and
    // `this` must not be used.
    auto answered = [self, this, play, &game = game_](const Prize& won) {
        // Comes before the checks for a closed board, so that a prize won by a player who has left
        // is still told to him.
        Prize prize = MovePrize::toldAnyway(game, won);
        if (!self || isHiding()) return;
        if (prize.isRefused()) return settle();
        // The turn is copied as it is now. Once a dialog opens or the board settles, the numbers
        // differ and the watch can no longer settle a later move.
        MoveWatch::start(
            *this, [this, turn = turn_] { return turn == turn_ && isBusy_; }, [this] { settle(); });
        play(prize);
    };
    return {answered, [self, this] {
                if (self) settle();
            }};
}

void GameBoard::finishMove(const Prize& prize, Node& source)
{
    if (isHiding()) return;
    Asked byItself(false);
    const Value& reply = prize.reply();
    if (catalog_ && reply.has("catalog_piece")) catalog_->flyIn(reply["catalog_piece"], source);
    bool isLevel = reply.has("pass_level_reward"), isRound = game_.endsRound(reply);
    // The stored level has already moved on: when level 4 is passed it reads 5, so 4 is shown. At
    // the end of a round the maximum is taken instead, since one less than the current level would
    // not be the level passed.
    if (isLevel) track_.showPassed(isRound ? game_.getMaxLevel() : game_.getCurLevel() - 1);
    MovePrize won(game_, prize);
    won.finds.flyFrom(source);
    // A reply that ends the round may carry a level's reward too, so the round is asked for first.
    Outcome outcome = isRound ? Outcome::Round : isLevel ? Outcome::Level : Outcome::None;
    showMilestones(std::move(won.milestones), [this, outcome] { leaveLevel(outcome); });
}

void GameBoard::showMilestones(std::vector<MovePrize::Milestone> won, const std::function<void()>& then)
{
    if (won.empty()) return then();
    // Taken out before the dialog opens, so each call has a shorter list. A dialog that the game
    // lacks is passed over, as openOver() then calls back at once.
    MovePrize::Milestone next = won.front();
    won.erase(won.begin());
    openOver(next.dialogKey, next.data,
             [this, won = std::move(won), then](const Value&) { showMilestones(won, then); });
}

void GameBoard::leaveLevel(Outcome outcome)
{
    if (outcome == Outcome::Round) {
        showFrame();
        showState(); // what is still drawn offers prizes that are collected
        // Free games that it has won come first, as soon as the board has settled.
        if (!game_.checkResumeFeature())
            return openOver("REPLAY_DIALOG", {},
                            [this](const Value& choice) { choice == "later" ? close(true) : settle(); });
    }
    if (outcome == Outcome::Level) {
        // Hidden before settle() draws the next level, so that the new state fades in and not the
        // old one.
        stage().setOpacity(0);
        stage().run(fadeIn(0.3));
    }
    beginBooster();
    settle();
}

/// Begins the time of a booster card that the player keeps. During free games that come first, it would run
/// out.
void GameBoard::beginBooster() const
{
    if (!game_.checkResumeFeature()) game_.requestStartBooster();
}

void GameBoard::chooseMultiplier()
{
    if (game_.yieldToChooser()) return close(true);
    isBusy_ = true;
    // Serves both callbacks of the popup, so a chooser that fails to open does not leave the board
    // busy. If a choice is still needed afterwards, the player has made none and the board closes.
    auto closed = [self = Handle<Node>(*this), this](const Value&) {
        if (self) game_.isNeedChooseMul() ? close(true) : settle();
    };
    PopupController::getInstance().popupDialogDirectly(
        MiniGameController::kChoosePopup, {{"act_type", activityID}}, {closed, [closed] { closed({}); }});
}
