/*
 * Plays the box cutting board: a tap in cut() sends one request, and its reply waits in `answers_`
 * until playNextCut() takes it up. One reply at a time is played from `playing_`: the box opens,
 * scissors run, finds fly off, and endCut() goes on to the next. When no reply is left or owed,
 * the move is finished. Two records of the boxes run side by side: `layers_` counts a cut as soon
 * as it is tapped, while the view changes only when the reply is played. showState() builds the
 * view that the playing methods rely on.
 */
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingController.h"
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingEvents.h"
#include "src/Systems/Activity/Boards/CatalogButton.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/OnScreen.h"

ShoppingMainDialog::ShoppingMainDialog(ShoppingController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    using namespace EVENTNAMES::SHOPPING_MINI_GAME;
    auto listen = [this](const char* event, EventCenter::Listener listener) {
        EventCenter::registerObjectEvent(event, std::move(listener), stage());
    };
    // A cut of a board that was closed must not switch this one off.
    auto isOff = [this](const Value& order) { return isCutting_ && order["disable_btn"]; };
    auto& candies = book().need<Button>("btn");
    listen(MAIN_BOX_BTN_ENABLE, [this, isOff](const Value& order) { areBoxesOff_ = isOff(order); });
    listen(MAIN_BOX_BTN_ENABLE2, [this, isOff](const Value& order) { isLevelOver_ = isOff(order); });
    listen(MAIN_BTN_ENABLE, [&candies, isOff](const Value& order) { candies.setEnabled(!isOff(order)); });
    listen(HIDE_GUIDE2, [this](const Value&) { stage().need("hand").setVisible(false); });
    // Boxes opened by scissors read their finds from `playing_`, so without a reply being played
    // there is nothing to run.
    listen(SCISSORS_CUT_END, [this](const Value& scissors) {
        if (playing_)
            playScissors(game_.placeOf(scissors["coordinate"]), static_cast<int>(scissors["way"].integer()));
    });
    game.createSpine("mat", stage().need("shelf"));
    ActionTools::floatingBreathNode(stage().need("hand"));
    // `view_` is still null here, so this places the nodes but leaves the wish list to
    // showState().
    ShoppingMainDialog::onScreenResize();
}

void ShoppingMainDialog::onScreenResize()
{
    constexpr float kColumn = 260;
    constexpr Vec2 kHandOnMap{20, -152};
    GameBoard::onScreenResize();
    float side = 0;
    for (const char* part : {"crate", "map"})
        side = growBeside(stage().need(part), {700, 830}, {0, 122}, kColumn);
    const Node& map = stage().need("map");
    stage().need("hand").setPosition(map.position() + kHandOnMap * map.scale().x);
    isListUpright_ = side > 0;
    stage().need("shelf").setVisible(!isListUpright_);
    stage().need("gift").setPosition(isListUpright_ ? Vec2{side, 400} : Vec2{258, -428});
    Node& wishes = stage().need("wishes");
    wishes.setPosition(isListUpright_ ? Vec2{side, -120} : Vec2{-84, -428});
    wishes.need("bg").setSize(isListUpright_ ? Size{236, 780} : Size{508, 204});
    wishes.need("label").setPosition(0, isListUpright_ ? 366 : 82);
    if (view_) showWishList();
}

// --- The state ---

void ShoppingMainDialog::showState()
{
    Value state = game_.getData(true);
    game_.setObjMain(*this);
    game_.clearScissorsList();
    isCutting_ = areBoxesOff_ = isLevelOver_ = false;
    book().need<Button>("btn").setEnabled(true);

    Node& holder = stage().need("map");
    holder.removeAllChildren();
    // The holder owns the view, and removing its children has dropped the old one, so `view_` is
    // replaced before anything reads it.
    view_ = &holder.add(std::make_shared<ShoppingMapView>(game_, [this](Place place) { cut(place); }));
    constexpr float kRim = 22;
    // The pitch is in the view's own units, but the crate lies outside the view: with 5 columns at
    // a scale of 0.825, 160 becomes 132 and the crate is 5 * 132 + 44 = 704 wide.
    float pitch = view_->grid().pitch.width * view_->scale().x;
    stage().need("crate").setSize({pitch * static_cast<float>(view_->grid().columns) + 2 * kRim,
                                   pitch * static_cast<float>(view_->grid().rows) + 2 * kRim});
    // A level of 0 means that nothing was shown before: the gift box is set up then, but no change
    // of level is played.
    int before = std::exchange(level, static_cast<int>(state["level"].integer()));
    if (before != level) showGiftBox();
    if (before != level && before != 0) game_.createSpine("change_level", stage().need("fly_node"));
    listCoverBoxes();
    showWishList();
    showGiftCount(state["gift_count"].number());
}

CatalogButton& ShoppingMainDialog::book() const
{
    return root().need<CatalogButton>("top.catalog");
}

void ShoppingMainDialog::listCoverBoxes()
{
    Value state = game_.getData();
    goods_list.clear();
    for (const Value& goods : ShoppingBoard::goodsIn(state).list())
        goods_list.push_back({static_cast<int>(goods["goods_index"].integer()), {}});
    layers_ = Value::table();
    for (int row = 1; row <= view_->grid().rows; ++row) {
        layers_.add(Value::table());
        for (int column = 1; column <= view_->grid().columns; ++column) {
            int box = view_->boxAt({row, column});
            // 2 for a box with two layers, 1 for another closed box, 0 for an open square. Rows
            // and columns count from 1, as in the state.
            layers_[row].add(box == ShoppingBoard::TwoLayers ? 2 : box != ShoppingBoard::Open);
            for (Goods& goods : goods_list)
                if (box != ShoppingBoard::Open && state["map"][row][column][3] == goods.goods_index)
                    goods.cover_box_list.push_back({row, column});
        }
    }
}

/// All goods are drawn at one scale, on as many squares as they cover.
void ShoppingMainDialog::showWishList() const
{
    constexpr float kGap = 60;
    const float largest = isListUpright_ ? 0.7f : 0.5f;
    float longest = isListUpright_ ? 680 : 470, broadest = isListUpright_ ? 204 : 152;
    Node& list = stage().need("wishes.list");
    list.removeAllChildren();
    // Starting at minus one gap cancels the gap before the first goods. In a lying list, goods 160
    // and 320 wide get their middles at 80 and 380, and the length ends at 540.
    float length = -kGap, breadth = 1;
    for (const Value& goods : ShoppingBoard::goodsIn(game_.getData()).list()) {
        auto& wish = list.add(view_->makeGoods(goods));
        Size size = wish.need("mat").size();
        float along = isListUpright_ ? size.height : size.width, middle = length + kGap + along / 2;
        wish.setPosition(isListUpright_ ? Vec2{0, -middle} : Vec2{middle, 0});
        length += kGap + along;
        breadth = std::max(breadth, isListUpright_ ? size.width : size.height);
        auto& tick = wish.add(std::make_shared<Sprite>(game_.getPicturePath("tick.png")), 1);
        tick.setName("tick");
        tick.setScale(3);
        tick.setVisible(view_->isFree(goods["goods_index"]));
    }
    // The tightest limit wins: a lying list of 540 by 160 has 0.5, 470 / 540 = 0.87 and 152 / 160
    // = 0.95, so 0.5. The lower bounds of 1 keep an empty list from a negative scale or a division
    // by 0.
    float scale = std::min({largest, longest / std::max(length, 1.f), broadest / breadth});
    float half = length * scale / 2;
    list.setScale(scale);
    list.setPosition(isListUpright_ ? Vec2{0, half - 16} : Vec2{-half, -16});
}

void ShoppingMainDialog::showGiftBox() const
{
    Node& light = stage().need("gift.light");
    light.removeAllChildren();
    if (Skeleton* rays = game_.createSpine("giftBox_light", light))
        rays->play(game_.getMapConfig().giftBox_light_ani, true);
    stage()
        .need<Sprite>("gift.icon")
        .setPicture(game_.getPicturePath(format("gift_%s.png", game_.getMapConfig().color)));
}

void ShoppingMainDialog::showGiftCount(double count)
{
    giftCount_ = count;
    stage().need<Label>("gift.label").setText(count > 0 ? format("+%.0f%%", 10 * count) : "GIFT");
}

void ShoppingMainDialog::onIdle()
{
    if (guide(1, stage().need("wishes"), "These goods are hidden in the boxes. Mind their shapes!")) return;
    if (guide(2, stage().need("map"), "Tap a box to cut it open. Boxes with straps take two cuts.")) {
        stage().need("hand").setVisible(true);
        return;
    }
    if (!hasCut_) return;
    if (guide(3, book(), "Some boxes hold candies. Each full set pays a prize.")) return;
    if (guide(4, stage().need("gift"), "Free all the goods, and this gift is yours!")) return;
    if (game_.getTokenByName("gift_count") > 0)
        guide(5, stage().need("gift"), "A gift card! Each one adds 10% to the coins in this gift.");
}

// --- Cuts ---

void ShoppingMainDialog::cut(Place place)
{
    // Read from `layers_`, not from the view: a quick second tap on a box with two layers finds 1
    // here, and a third finds 0 and is ignored, even if no reply has come yet.
    int layers = static_cast<int>(layers_[place.row][place.column].integer());
    if (layers == 0 || areBoxesOff_ || isLevelOver_) return;
    // The first tap begins the move and later ones extend it, unless the game reports a level up.
    // Nothing has been changed so far, so a refusal leaves nothing to undo.
    if (isCutting_ ? game_.isLevelUp() || !extendMove() : !beginMove()) return;
    isCutting_ = true;
    view_->shake(place, game_.isLastCoverBox(place));
    layers_[place.row].set(place.column, layers - 1);
    game_.refreshCoverBoxLists(layers - 1, place);

    ++unanswered_;
    // Serves both outcomes: a dropped cut passes an empty prize, which lowers the count without
    // queueing anything, so that the move can still end. toldAnyway() comes before the check of
    // the board and uses the captured `game`, because `this` may be gone by then.
    auto ended = [self = Handle<Node>(*this), this, &game = game_](const Prize& won) {
        Prize prize = MovePrize::toldAnyway(game, won);
        if (!self || isHiding()) return;
        --unanswered_;
        if (!prize.isRefused()) answers_.push_back(prize);
        playNextCut();
    };
    game_.sendPackageTrackerCut({{"pos", Value::list({place.row, place.column})}, {"level", level}},
                                layers == 2, {ended, [ended] { ended({}); }});
}

void ShoppingMainDialog::playNextCut()
{
    constexpr double kCutSeconds = 0.12, kRest = 0.5;
    constexpr int kRestTag = 1;
    if (playing_) return;
    // A reply that arrives during the rest calls off the pending end of the move.
    stage().stop(kRestTag);
    if (answers_.empty()) {
        // The last box flies off before the map is drawn anew; a tap meanwhile continues the move.
        auto rested = [this] {
            // A cut tapped during the rest still owes its reply; when that is in, playNextCut()
            // runs again and a new rest follows.
            if (unanswered_ > 0) return;
            isCutting_ = false;
            finishMove(std::exchange(levelPrize_, {}), stage());
        };
        return stage().run(sequence(delay(levelPrize_.isRefused() ? kRest : 2 * kRest), call(rested)),
                           kRestTag);
    }
    playing_ = answers_.front();
    answers_.pop_front();
    hasCut_ = true;
    Value reply = playing_->reply();
    Place place = game_.placeOf(reply["pos"]);
    // The shown box decides, as `layers_` may already count later taps on it.
    if (view_->boxAt(place) == ShoppingBoard::TwoLayers)
        view_->cutFirstLayer(place);
    else
        openBox(place);
    // Scissors are queued now, before continueCut() first asks for them after 0.12 s. A find with
    // a `way` is a pair of scissors.
    for (const auto& [kind, finds] : reply["prize_info"].fields())
        for (const Value& found : finds.list())
            if (found.has("way"))
                game_.addScissorsList(found["pos"], static_cast<int>(found["way"].integer()));
    run(sequence(delay(kCutSeconds), call([this] { continueCut(); })));
}

// Reached again after each run of scissors: SCISSORS_CUT_END leads to playScissors(), whose timer
// returns here. The cut ends once checkScissorsList() reports no further run.
void ShoppingMainDialog::continueCut()
{
    if (!isHiding() && !game_.checkScissorsList()) endCut();
}

/// A level is paid when all cuts have been played, and a candy set in its dialog. Anything else flies from
/// the box.
void ShoppingMainDialog::endCut()
{
    // `playing_` is emptied first, or playNextCut() would take this cut as still playing and
    // return.
    auto goOn = [this] {
        playing_.reset();
        playNextCut();
    };
    Value reply = playing_->reply();
    if (reply.has("pass_level_reward")) {
        levelPrize_ = *playing_;
        return goOn();
    }
    Node& source = stage().need("source");
    // Scissors can uncover a prize away from the tapped box, so the prize's own place is preferred
    // and the tapped one is the fallback.
    Value pos = reply["prize_info"]["prize"][1]["pos"];
    source.setPosition(spotOf(game_.placeOf(pos ? pos : reply["pos"])));
    MovePrize won(game_, *playing_);
    won.finds.flyFrom(source, {}, {.chain = {.from = activityName}});
    showMilestones(std::move(won.milestones), goOn);
}

Vec2 ShoppingMainDialog::spotOf(Place place) const
{
    return stage().fromWorld(view_->grid().toWorld(view_->grid().positionOf(place)));
}

void ShoppingMainDialog::openBox(Place place)
{
    // Scissors also cross open squares; going on would show their finds a second time.
    if (view_->boxAt(place) == ShoppingBoard::Open) return;
    // Scissors take both layers at once, so the count drops straight to 0 and a later tap on this
    // square is ignored.
    layers_[place.row].set(place.column, 0);
    game_.refreshCoverBoxLists(0, place);
    if (Node* tick = stage().find(format("wishes.list.goods_%d.tick", view_->open(place))))
        ActionTools::scaleShow(*tick);
    showFindsAt(place);
}

/// A pair of scissors runs from the place to each edge that its way names, opening the boxes that it passes.
void ShoppingMainDialog::playScissors(Place from, int way)
{
    constexpr double kWindUp = 0.45, kStep = 0.11;
    // `way` is a set of flags: one flag sends out two pairs in opposite directions, both flags
    // send out four. At 0 degrees a pair points up, towards the lower rows.
    constexpr struct {
        int way, down, right;
        float degrees;
    } kRuns[] = {{ShoppingBoard::AlongRow, 0, 1, 90},
                 {ShoppingBoard::AlongRow, 0, -1, -90},
                 {ShoppingBoard::AlongColumn, 1, 0, 180},
                 {ShoppingBoard::AlongColumn, -1, 0, 0}};
    game_.playSound("scissors");
    int longest = 0;
    for (const auto& [along, down, right, degrees] : kRuns) {
        if ((way & along) == 0) continue;
        Node& pair = stage().need("fly_node").add(std::make_shared<Node>());
        game_.createSpine("scissors", pair);
        pair.setPosition(spotOf(from));
        pair.setScale(0);
        std::vector<Action> steps{
            together(eased(ease::backOut, scaleTo(kWindUp, 1)), rotateTo(kWindUp, degrees))};
        int length = 0;
        // Open squares are passed too; the run ends at the edge, where `layers_` has no entry. The
        // boxes open as the pair arrives, not while the steps are listed.
        for (Place at{from.row + down, from.column + right}; layers_[at.row][at.column];
             at = {at.row + down, at.column + right}, ++length)
            steps.push_back(sequence(moveTo(kStep, spotOf(at)), call([this, at] { openBox(at); })));
        steps.push_back(sequence(fadeOut(0.2), removeSelf()));
        pair.run(sequenceOf(std::move(steps)));
        longest = std::max(longest, length);
    }
    // Waits for the longest run. With 3 squares that is 0.45 + 0.11 * 5 = 1 s, while the pair
    // arrives at 0.78 s and has faded at 0.98 s, so `playing_` stays set until the last box is
    // open.
    run(sequence(delay(kWindUp + kStep * (longest + 2)), call([this] { continueCut(); })));
}

// --- Finds ---

void ShoppingMainDialog::showFindsAt(Place place)
{
    for (const auto& [kind, finds] : playing_->reply()["prize_info"].fields())
        for (const Value& found : finds.list()) {
            // A reply can hold finds of several squares, and each box shows its own as it opens.
            // Scissors are left out, since playNextCut() has queued them.
            if (game_.placeOf(found["pos"]) != place || found.has("way")) continue;
            BoardKit::playSound("pick");
            Node& find = stage().need("fly_node").add(std::make_shared<Node>());
            OnScreen::on(Layer::Win, find);
            find.setPosition(spotOf(place));
            find.setScale(0);
            find.run(eased(ease::backOut, scaleTo(0.25, 1)));
            if (kind == "gift") {
                flyGiftCard(find);
                // The card removes itself after its flight, so it must not get the rise and fade
                // below.
                continue;
            }
            if (kind == "candy")
                flyCandy(find);
            else
                CommonRewardLayout::fill(find, Rewards::described(found["prize"]), {.cell = {.size = 120}});
            find.run(sequence(moveBy(0.9, {0, 30}), fadeOut(0.25), removeSelf()));
        }
}

void ShoppingMainDialog::flyCandy(Node& find) const
{
    Value piece = playing_->reply()["catalog_piece"];
    book().flyIn(piece, find);
    if (game_.getData()["catalog"][piece[1]][piece[2]] == 0) game_.createSpine("new", find, {0, -100});
}

void ShoppingMainDialog::flyGiftCard(Node& find)
{
    game_.createSpine("gift_card", find);
    game_.createSpine("gift_card_light", find);
    Node& gift = stage().need("gift.icon");
    // Builds on the count that is shown, and goes up as the card appears, 1 s before it lands
    // (0.55 + 0.45).
    showGiftCount(giftCount_ + 1);
    find.run(
        sequence(delay(0.55),
                 together(jumpTo(0.45, stage().fromWorld(gift.worldCenter()), 90, 1), scaleTo(0.45, 0.4f)),
                 call([&gift] { BoardKit::pulse(gift); }), removeSelf()));
}
