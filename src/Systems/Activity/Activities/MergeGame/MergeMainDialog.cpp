/*
 * Runs the board on which things are bought, merged, sold and handed to orders, by joining a
 * field, a row of orders and a bar that share one game object. Input comes back through the
 * callbacks that the constructor gives to these parts, and the handlers that start something check
 * isBusy() before they do. A move that holds the board opens with beginMove() and has to end in
 * settle() or finishMove(), also when the request fails. Answers that bring a new board load it
 * with takeBoard() before the move ends. After a drop or a sale, the orders are bound anew before
 * the field is refreshed.
 */
#include "src/Systems/Activity/Activities/MergeGame/MergeMainDialog.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/MergeGame/MergeFoodNode.h"
#include "src/UI/Banner.h"

using Place = MergeMap::Place;

// Members are built in the order field, orders, bar. The field's callbacks use info_, which does
// not exist yet at that point, so they must not fire while the field is being built.
MergeMainDialog::MergeMainDialog(MergeController& game, const Value& data)
    : GameBoard(game, "game_boards/ui/merge", data), game_(game),
      field_(stage().need("field").add(std::make_shared<MergeField>(
          game,
          MergeField::Listener{
              .selected = [this](std::optional<Place> place) { info_.show(place); },
              .dropped = [this](MergeBoard::Drop result, Place place) { onDropped(result, place); },
              .isFrozen = [this] { return isBusy(); },
              .asksBeforeMerge = [this](const MergeBoard::Pair& pair) { return asksBeforeMerge(pair); }}))),
      orders_(stage().need("orders").add(std::make_shared<MergeOrderRow>(
          game, [this](const MergeOrders::Order& order) { collectOrder(order); }))),
      info_(stage().need("info"), game,
            {.sell =
                 [this](MergeController::Way way, Place place) {
                     // Selling may first need a question, while the other ways go straight to
                     // sell().
                     way == MergeController::Way::Sell ? askBeforeSale(place) : sell(way, place);
                 },
             .spendChips = [this](const char* way, Place place) { spendChips(way, place); },
             .undoSale = [this] { undoSale(); },
             .autoMerge = [this] { autoMerge(); }})
{
    Sheets::load("activities/" + game.getActivityName() + "/textures/items.plist");
    stage().need<Sprite>("board").setPicture(game.getPicturePath("board.png"));
    for (int kind : {1, 2}) {
        Node& bag = stage().need(format("add_%d", kind));
        bag.need<Sprite>("icon").setPicture(game.getPicturePath(format("bag_%d.png", kind)));
        bag.need<Sprite>("price.token").setPicture(game.getIconPath());
        bag.need<Button>("btn").onClick([this, kind] { addDessert(kind); });
    }
    // Patience counts from the opening, so the first hint comes no earlier than six seconds after
    // it.
    lastMerge_ = MergeController::now();
    stage().run(forever(sequence(delay(1), call([this] { watch(); }))));
    // The constructor of the base cannot reach this override, so the layout is done here, once all
    // members exist.
    MergeMainDialog::onScreenResize();
}

/// On a low screen bags and bar stand beside the board, and the orders above it.
void MergeMainDialog::onScreenResize()
{
    constexpr float kColumn = 320, kOrders = 140;
    GameBoard::onScreenResize();
    Node& board = stage().need("board");
    // A side above 0 means that there is room for a column beside the board, and it is the x of
    // that column.
    float side = growBeside(board, board.size(), {}, kColumn, -kOrders);
    // The field gets the board's size, not its own, so that both are scaled and moved alike and
    // the cells stay on the picture.
    growBeside(stage().need("field"), board.size(), {}, kColumn, -kOrders);
    bool isWide = side > 0;
    Vec2 middle = board.position();
    stage().need("orders").setPosition(middle.x, 480);
    for (const char* part : {"bar_bg", "info"}) {
        stage().need(part).setPosition(isWide ? Vec2{side, middle.y - 310} : Vec2{0, -480});
        stage().need(part).setScale(isWide ? 0.86f : 1);
    }
    stage().need("bar_bg").setSize({360, isWide ? 330.f : 136.f});
    info_.setTall(isWide);
    info_.show(field_.selected());
    // The first bag takes -1 and the second 1. In a column that puts them at middle.y + 250 and
    // middle.y - 30, otherwise at x -272 and 272.
    for (float place = -1; const char* part : {"add_1", "add_2"}) {
        stage().need(part).setPosition(isWide ? Vec2{side, middle.y + 110 - place * 140}
                                              : Vec2{272 * place, -480});
        stage().need(part).setScale(isWide ? 1.5f : 1);
        place = 1;
    }
}

double MergeMainDialog::playHide()
{
    game_.closeBoard();
    return GameBoard::playHide();
}

// --- The state ---

void MergeMainDialog::showState()
{
    // The board is brought up to date first, as the field, the orders and the bar all show what is
    // on it.
    game_.refreshBoard();
    field_.refreshFood();
    showOrders();
    showAddButtons();
    info_.show(field_.selected());
}

void MergeMainDialog::showOrders()
{
    // Binding comes before drawing, because the ticks and the ready look of the cards are read
    // from the slots that it fills.
    game_.orders.refreshAllOrderNode();
    orders_.show();
}

void MergeMainDialog::showAddButtons()
{
    for (int kind : {1, 2}) {
        // Kinds count from 1 and the list from 0, so kind 2 reads entry 1.
        const MergeMap::Bag& offer = MergeMap::kBags.at(static_cast<size_t>(kind) - 1);
        Node& bag = stage().need(format("add_%d", kind));
        bag.need<Label>("count").setText(format("+%d", offer.count));
        // A bag costs several plays at once: 3 plays at 20 tokens each would show 60. The price
        // turns red when the tokens fall short, and stays white when they are just enough.
        double cost = offer.plays * game_.getTokenPerConsume();
        bag.need<Label>("price.cost").setText(FONTS::format(cost, true));
        bag.need("price.cost").setColor(Color::hex(cost > game_.getToken() ? 0xFF8A7A : 0xFFFFFF));
    }
}

// Hints have an order, and the first guide() that returns true ends the call. While nothing on the
// board can merge, the last two hints both wait.
void MergeMainDialog::onIdle()
{
    if (guide(1, stage().need("add_1"), game_.edition.welcome)) return;
    if (!game_.board.getBoardCanMergeFoodRecently()) return;
    if (guide(2, stage().need("field"), "Drag two matching things together. They become a better one!"))
        return;
    guide(3, stage().need("orders"),
          format("Make what the %ss ask for. All of them win the level!", game_.edition.order));
}

/// Each second.
void MergeMainDialog::watch()
{
    constexpr int64_t kPatience = 6; // seconds, after which two things that fit breathe
    field_.updateBubbles();
    if (isBusy() || MergeController::now() < lastMerge_ + kPatience) return;
    // Setting the time again makes the hint come back every six seconds until something is
    // dropped. The old hint is stopped even when no new pair is found.
    lastMerge_ = MergeController::now();
    field_.stopFoodTipPop();
    if (auto pair = game_.board.getBoardCanMergeFoodRecently()) field_.playFoodTipPop(*pair);
}

// --- New things ---

void MergeMainDialog::addDessert(int kind)
{
    const MergeMap::Bag& offer = MergeMap::kBags.at(static_cast<size_t>(kind) - 1);
    if (isBusy()) return;
    // Room is checked before beginMove(), so that a full board neither opens a move nor sends a
    // request. A bag of 4 with 3 free tiles ends here.
    if (game_.board.getMapEmptyBlocks() < offer.count) return askForTiles(offer.count);
    if (!beginMove(offer.plays)) return;
    game_.sendAddDessert(kind, awaitMove([this, kind](const Prize& prize) {
                             Node& bag = stage().need(format("add_%d.icon", kind));
                             // The new things are in the state but not yet on the board, so the
                             // board is taken before the field is refreshed from it.
                             game_.takeBoard();
                             field_.refreshFood(&bag);
                             finishMove(prize, bag);
                         }));
}

void MergeMainDialog::askForTiles(int count) const
{
    // Selling is suggested just when no merge is possible, since a merge frees a tile without
    // giving anything away.
    const char* way = game_.board.canMergeAny() ? "merge" : "sell";
    Banner::show(format("Oops..you need %d free tiles.\n%s to free up new tiles!", count, way));
}

// --- Merging ---

void MergeMainDialog::onDropped(MergeBoard::Drop result, Place place)
{
    // A sale comes through here too, as Drop::Moved. It restarts the patience and binds the orders
    // anew, but counts no merge and rolls for no bubble.
    lastMerge_ = MergeController::now();
    if (result == MergeBoard::Drop::Merged) {
        game_.addOneRoundMergeFoodNum();
        auto bubble =
            game_.board.randomBubbleFood(place, game_.edition.bubbleChances, lastMerge_, Random::shared());
        if (bubble) {
            game_.playSound("Bubble_show");
            field_.refreshFood(field_.nodeAt(place));
            // The bubble was rolled here and not by an answer to a request, so the changed map has
            // to be sent.
            game_.sendSaveDessertMap();
        }
    }
    showOrders();
    field_.refreshFood();
}

// True when three things hold: the game has the dialog to ask with, an order is concerned, and
// what stays on the board would not cover all orders. A game without that dialog is not asked
// about anything.
bool MergeMainDialog::mayOrderLack(const std::vector<Place>& leaving) const
{
    return game_.hasDialog("ATTENTION_DIALOG") && game_.orders.checkIsTargetMenu(leaving) &&
           !game_.orders.areSpare(leaving);
}

/// A merge may use up what an order takes. The player is asked once a day.
bool MergeMainDialog::asksBeforeMerge(const MergeBoard::Pair& pair)
{
    constexpr int64_t kDay = 86'400;
    // The id in the key gives every activity a day of its own.
    const std::string key = std::to_string(activityID) + "_attention2_open_ts";
    if (!mayOrderLack({pair.first, pair.second})) return false;
    double asked = Value(libMM::getStringForKey(key)).toNumber(0);
    // Without a stored time, 0 is used and the question is due. The absolute difference also makes
    // it due when the clock has been set back by a day or more.
    if (std::abs(static_cast<double>(game_.now()) - asked) < kDay) return false;
    // Stored when the question opens, so turning it down also keeps it away for a day.
    libMM::setStringForKey(key, std::to_string(game_.now()));
    openOver("ATTENTION_DIALOG", {{"ui_type", 2}}, [this, pair](const Value& answer) {
        settle();
        if (answer == "anyway") field_.playMerge(pair);
    });
    // The field must hold the merge back now; it is played from the answer, if that is "anyway".
    return true;
}

void MergeMainDialog::autoMerge()
{
    if (isBusy()) return;
    // The question is left out once the player has chosen "always" in this level, or if the game
    // has no such dialog.
    if (game_.isSkipAutoTipThisLevel() || !game_.hasDialog("AUTO_TIP_DIALOG")) return mergeNext();
    openOver("AUTO_TIP_DIALOG", {}, [this](const Value& answer) {
        settle();
        if (answer == "always") game_.setSkipAutoTipThisLevel(true);
        if (answer == "always" || answer == "merge") mergeNext();
    });
}

void MergeMainDialog::mergeNext()
{
    // Pairs that lead to something an order lacks go first, and the fallback is tried when there
    // are none.
    auto pair = game_.orders.getAutoMergeList();
    if (!pair) pair = game_.orders.getAutoMergeFallbackList();
    pair ? field_.playMerge(*pair) : Banner::show("Nothing to merge");
}

// --- Selling and collecting ---

void MergeMainDialog::askBeforeSale(Place place)
{
    if (isBusy() || !game_.board.foodAt(place)) return;
    // Unlike merges, sales have no limit of one question a day: each sale that would leave an
    // order short asks.
    if (!mayOrderLack({place})) return sell(MergeController::Way::Sell, place);
    openOver("ATTENTION_DIALOG", {{"ui_type", 1}}, [this, place](const Value& answer) {
        settle();
        if (answer == "anyway") sell(MergeController::Way::Sell, place);
    });
}

/// Sales wait for nobody. What a pot holds is shown before anything else happens.
void MergeMainDialog::sell(MergeController::Way way, Place place)
{
    bool isOwnMove = way == MergeController::Way::Collect;
    // beginMove() stands last, so that a busy board or an empty place does not open a move that
    // nobody ends. A plain sale opens none, and the player can go on while it is sent.
    if (isBusy() || !field_.nodeAt(place) || (isOwnMove && !beginMove(0))) return;
    Handle<Node> sold = field_.release(place);
    sold->run(sequence(eased(ease::backIn, scaleTo(0.2, 0.4f)), fadeTo(0.1, 0)));
    // The answer may come after the dialog has gone, so the handle is tested before any member is
    // touched.
    auto answered = [self = Handle<Node>(*this), this, sold, isOwnMove](const Prize& prize) {
        if (self && !isHiding()) finishSale(prize, sold, isOwnMove);
    };
    auto refused = [self = Handle<Node>(*this), this, sold, isOwnMove] {
        if (sold) sold->removeFromParent();
        // A plain sale leaves the settling to whatever move is running by now.
        if (self && (isOwnMove || !isBusy())) settle();
    };
    game_.sendSellDessert(way, place, {answered, refused});
    // Done without waiting for the answer, so the orders stop counting on the thing at once.
    onDropped(MergeBoard::Drop::Moved, place);
    info_.show({});
}

void MergeMainDialog::finishSale(const Prize& prize, const Handle<Node>& sold, bool isOwnMove)
{
    if (sold) {
        prize.flyFrom(*sold);
        sold->run(sequence(delay(0.5), removeSelf()));
    }
    // Cards take over the end of the move, so showCards() has to settle in place of the line
    // below.
    if (prize.reply().has("catalog_card_list")) return showCards(prize);
    if (isOwnMove || !isBusy()) settle();
}

void MergeMainDialog::showCards(const Prize&)
{
    settle();
}

void MergeMainDialog::undoSale()
{
    if (isBusy()) return;
    // The thing goes back to where it was sold from, or to the first empty place if that is taken
    // by now.
    auto free = Place::of(game_.state()["last_sale"]["pos"]);
    MergeMap map = game_.board.getNewMap();
    if (!free || map.at(*free) != MergeMap::kEmpty) free = map.firstEmpty();
    if (!free) return Banner::show("Board is full");
    if (!beginMove(0)) return;
    game_.sendSellDessert(
        MergeController::Way::Undo, *free, awaitMove([this, place = *free](const Prize& prize) {
            game_.takeBoard();
            settle();
            field_.select(place);
            game_.createSpine("guide_icon_occ", field_.cellAt(place));
            // The coins of the sale are taken back, so 50 withdrawn show as -50.
            BoardKit::showGain(stage().need("info"), {0, 90}, -prize.reply()["withdraw"]["coins"].number());
        }));
}

void MergeMainDialog::spendChips(const char* way, Place place)
{
    const MergeFood* food = game_.board.foodAt(place);
    // Compared as text, since comparing two char pointers would compare addresses.
    bool isBubble = way == std::string_view("bubble");
    if (isBusy() || !food) return;
    double price =
        isBubble ? MergeMap::bubbleChips(food->value, game_.getTokenPerConsume()) : MergeMap::kSplitChips;
    if (User::getInstance().getChips() < price)
        return Banner::show(counted("You need {} chip(s) for that.", price));
    // A split needs a place for what it yields. This is checked before beginMove(), so a refusal
    // leaves no move open.
    if (!isBubble && !game_.board.findBreakDownFoodPos(place)) return askForTiles(2);
    if (!beginMove(0)) return;
    auto spent = [self = Handle<Node>(*this), this, place, isBubble](const Value&) {
        if (!self || isHiding()) return;
        game_.playSound(isBubble ? "Bubble_break" : "Bubble_show");
        game_.createSpine(isBubble ? "bubble_burst" : "merge", field_.cellAt(place));
        game_.takeBoard();
        settle();
    };
    // This request does not go through awaitMove(), so both callbacks test the handle themselves,
    // and a failure has to settle as well.
    game_.sendConsumeChips(way, place, {spent, [self = Handle<Node>(*this), this] {
                                            if (self) settle();
                                        }});
}

// --- Orders ---

void MergeMainDialog::collectOrder(const MergeOrders::Order& order)
{
    if (isBusy()) return;
    if (!order.isReady()) {
        // Words would cover the orders, so they are for when nothing can be shown.
        if (auto pair = game_.orders.getAutoMergeList()) return field_.playFoodTipPop(*pair);
        return Banner::show(
            format("Merge things until you have all that the %s asks for.", game_.edition.order));
    }
    if (!beginMove(0)) return;
    // The row makes its cards anew on each show(), so the card is held by a handle, and the prize
    // flies from the stage if it has gone. The card must exist at this moment.
    Handle<Node> card(*orders_.cardOf(order));
    auto play = [this, card](const Prize& prize) {
        // What was left on the board of a finished round pays as if it were sold.
        if (game_.endsRound(prize.reply()))
            BoardKit::showGain(stage(), stage().need("field").position(),
                               game_.state()["conversion"].number());
        game_.takeBoard();
        finishMove(prize, card ? *card : stage());
    };
    // The order is copied, because the reference points into a list that is cleared when missions
    // are set. The flight comes before takeBoard(), while the field still has the nodes that the
    // order's slots name.
    game_.sendCollectDessertMissionPrize(
        order, awaitMove([this, play, order](const Prize& prize) {
            double flight = flyFoodOnOrder(order);
            run(sequence(delay(flight), call([play, prize] { play(prize); })));
        }));
}

/// The things fly from the board onto their order's card. Returns the seconds that it takes.
double MergeMainDialog::flyFoodOnOrder(const MergeOrders::Order& order)
{
    constexpr double kFlight = 0.5;
    Node &layer = stage().need("flying"), *card = orders_.cardOf(order);
    if (!card) return 0;
    game_.playSound("Task_jieshou");
    Vec2 to = layer.fromWorld(card->toWorld({0, 16}));
    for (const MergeOrders::Slot& slot : order.food_list) {
        Handle<Node> food = slot.selected_food ? field_.release(*slot.selected_food) : Handle<Node>();
        if (!food) continue;
        // Moved to the layer before its position is read, so that start and target are in the same
        // coordinates.
        food->changeParent(layer);
        game_.createSpine("fly_tail", *food);
        Vec2 from = food->position();
        food->run(sequence(
            together(eased(ease::sineIn, bezierTo(kFlight, from + Vec2{-110, 120}, to + Vec2{-120, -60}, to)),
                     scaleTo(kFlight, 0.79f)),
            call([this, card = Handle<Node>(*card)] {
                if (card) game_.createSpine("fly_accept", *card);
            }),
            removeSelf()));
    }
    // The extra 0.05 lets the landing and the removal happen before the prize is paid, 0.55
    // seconds in all.
    return kFlight + 0.05;
}
