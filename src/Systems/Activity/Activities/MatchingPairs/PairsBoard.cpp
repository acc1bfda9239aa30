/*
 * Runs the board of the matching game: it turns picked cards at once, keeps the picks in the
 * controller's cache and sends them when they are due. A pick goes through payment, cache and
 * animation, then the board settles; when idle, it calls sendDuePicks, whose answer is played by
 * playPairs. While such a request runs, further picks may join the move as long as `takesPicks_`
 * is set. `miss_` holds two unequal cards that are still shown open although the table already
 * counts them as hidden, so code that reads the table must allow for it.
 */
#include "src/Systems/Activity/Activities/MatchingPairs/PairsBoard.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "rules/MatchingPairs/LoveNotes.h"
#include "src/Systems/Activity/Activities/MatchingPairs/PairCard.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

// Both timers run on the stage, and separate tags let one be stopped without the other.
constexpr int kMissTag = 7401, kResendTag = 7402;

} // namespace

PairsBoard::PairsBoard(PairsGameController& game, const Value& data)
    : GameBoard(game, "game_boards/ui/pairs", data), game_(game)
{
    stage().need<Sprite>("table").setPicture(game.getPicturePath("table.png"));
    stage().need<Sprite>("album.icon").setPicture(game.getPicturePath("album.png"));
    stage().need<Button>("album.btn").setPressedNode(stage().need("album"));
    stage().need<Button>("album.btn").onClick([this] { afterMove([this] { openAlbum(); }); });
    stage().need<Button>("magnifier.btn").onClick([this] { afterMove([this] { useMagnifier(); }); });
    // Named with its class because a constructor does not reach overrides of derived classes
    // anyway.
    PairsBoard::onScreenResize();
}

// Has two layouts: with room beside the table (`side` above 0) the album and the magnifier stand
// in a column there, otherwise below the cards. The parts of the album are placed for both, so a
// change to one of them needs both values.
void PairsBoard::onScreenResize()
{
    constexpr float kColumn = 270;
    constexpr Size kTable{716, 900};
    GameBoard::onScreenResize();
    float side = 0;
    for (const char* part : {"table", "cards", "cleared_node"})
        side = growBeside(stage().need(part), kTable, {0, 95}, kColumn);
    stage().need("offline").setPosition(side > 0 ? Vec2{-kColumn / 2, -518} : Vec2{0, -358});
    Node& album = stage().need("album");
    album.setPosition(side > 0 ? Vec2{side, 180} : Vec2{-85, -462});
    stage().need("magnifier").setPosition(side > 0 ? Vec2{side, -200} : Vec2{265, -462});
    // Upright in the column, where it is as wide as its bar.
    Size card = side > 0 ? Size{250, 300} : Size{510, 140};
    for (const char* ground : {"bg", "btn"}) album.need(ground).setSize(card);
    album.need("icon").setPosition(side > 0 ? Vec2{0, 68} : Vec2{-182, 0});
    album.need("factor").setPosition(side > 0 ? Vec2{60, 110} : Vec2{-130, 42});
    // Stays at the top right corner of either card: at 102, 136 on the upright one and at 232, 56
    // on the wide one.
    album.need("news").setPosition(card.width / 2 - 23, card.height / 2 - 14);
    for (auto [name, y] : {std::pair{"title", 32.f}, {"groove", -24.f}, {"bar", -24.f}, {"count", -22.f}})
        album.need(name).setPosition(side > 0 ? Vec2{0, y - 70} : Vec2{55, y});
    album.need("groove").setSize({side > 0 ? 224.f : 328.f, 40});
    album.need("bar").setSize({side > 0 ? 216.f : 320.f, 32});
    // Comes last, since the hand follows the first card, which may just have moved.
    placeHand();
}

// Picks still in the cache are handed over before the board goes away.
double PairsBoard::playHide()
{
    game_.sendLeftPicks();
    return GameBoard::playHide();
}

// --- The state ---

void PairsBoard::showState()
{
    // The request that allowed picks to join is over once the state is shown; sendDuePicks sets
    // this again for the next one.
    takesPicks_ = false;
    showCards(game_.getTable());
    showAlbum();
    stage().need<Label>("magnifier.count").setText(format("%.0f", game_.getMagnifierNum()));
    stage().need("magnifier.btn").setGrey(game_.getMagnifierNum() < 1);
}

// Deals new cards only when the level, the back or a face differs from the last deal. Otherwise
// the present cards stay and just take their new states, so that their animations run on.
void PairsBoard::showCards(const PairsTable& table)
{
    Value deal = Value::list({game_.getCurLevel(), cardBack()});
    for (const Value& row : table.map.list())
        for (const Value& cell : row.list()) deal.add(cell[1]);
    if (!std::exchange(dealt_, deal).sameAs(deal)) {
        // The old positions would point at cards of the new deal and hold them open.
        miss_ = {};
        dealCards(table);
    }

    for (auto state : {PairsTable::Hidden, PairsTable::Open, PairsTable::Found})
        for (Value cards = table.cardsThatAre(state); const Value& pos : cards.list()) {
            PairCard* card = cardAt(pos);
            if (!card) continue;
            // The table has such a card as hidden, but the player is still looking at it.
            // turnMissBack hides it later.
            bool isMissed = state == PairsTable::Hidden && (pos.sameAs(miss_[1]) || pos.sameAs(miss_[2]));
            card->setState(isMissed ? PairsTable::Open : state);
            bool hasPiece = game_.getNoteId(pos, game_.state()["note_heart_info"]).has_value();
            card->setSeal(hasPiece ? game_.getPicturePath("album.png") : "");
        }
}

// Replaces the whole grid. Rows and columns are kept between 1 and 8, which also saves the scale
// below from a division by 0 when the map is empty.
void PairsBoard::dealCards(const PairsTable& table)
{
    constexpr Size kTable{660, 830};
    int rows = std::clamp(static_cast<int>(table.map.length()), 1, 8);
    int columns = std::clamp(static_cast<int>(table.map[1].length()), 1, 8);
    auto& grid = BoardGrid::fill(stage().need("cards"), rows, columns, PairCard::kSize);
    // The tighter side decides: 4 rows of 3 cards could grow 1.31 times in width but only 1.07 in
    // height, so 1.07 is used.
    grid.setScale(std::min(kTable.width / (PairCard::kSize.width * static_cast<float>(columns)),
                           kTable.height / (PairCard::kSize.height * static_cast<float>(rows))));
    for (int row = 1; row <= rows; ++row)
        for (int column = 1; column <= columns; ++column) {
            Value pos = Value::list({row, column});
            Node& cell = grid.cell({row, column});
            cell.add(std::make_shared<Sprite>("game_boards/nopack/pair_place.png"));
            auto& card =
                cell.add(std::make_shared<PairCard>(table.faceAt(pos), cardBack(), table.stateAt(pos)));
            // Cards pop up in a diagonal wave from the first corner: row 1, column 1 after 0.08
            // seconds, row 4, column 3 after 0.28.
            card.setScale(0);
            card.run(sequence(delay(0.04 * (row + column)), eased(ease::backOut, scaleTo(0.2, 1))));
        }
    grid.listen({[this](BoardGrid::Place place) { pick(place); }});
}

// Finds the card by the names of its nodes, so row 2, column 3 is "cards.grid.cell_2_3.card". This
// depends on the name that PairCard gives itself. Null when there is no such card, which callers
// have to check.
PairCard* PairsBoard::cardAt(const Value& pos) const
{
    return stage().find<PairCard>("cards.grid.cell_" + std::to_string(pos[1].integer()) + "_" +
                                  std::to_string(pos[2].integer()) + ".card");
}

void PairsBoard::showAlbum() const
{
    auto album = game_.getAlbum();
    // Duplicates do not count towards the bar: 9 different pieces of 12 fill it to 75 percent,
    // however many were found.
    int owned = LoveNotes::different(album.counts), all = album.milestones.back().pieces;
    stage().need<Label>("album.title").setText(album.title);
    stage().need<Label>("album.count").setText(format("%d / %d", owned, all));
    stage().need<SpriteBar>("album.bar").setPercentage(100.0 * owned / all);
    stage().need("album.news").setVisible(album.isPrizeDue || !album.unseen.empty());
}

// While the guide is shown nothing else happens, and the due picks wait for a later call. The
// pointing hand is only for a table without any try, in level 1 of round 1, and is cleared first
// so that it does not pile up.
void PairsBoard::onIdle()
{
    stage().need("hand").removeAllChildren();
    if (guide(1, stage().need("album"), "Turn two cards that match! Marked ones also fill this collection."))
        return;
    PairsTable table = game_.getTable();
    bool isUntouched = table.cardsThatAre(PairsTable::Found).empty() && !table.openCard() && table.plays == 0;
    if (isUntouched && game_.getCurLevel() == 1 && game_.state()["round"] == 1)
        game_.createSpine("lion_hander", stage().need("hand"));
    placeHand();
    sendDuePicks();
}

/// On the first card.
void PairsBoard::placeHand() const
{
    // The hand and the cell have different parents, so the place goes through world coordinates.
    // The cell is used and not the card, as the card is being scaled.
    if (const PairCard* first = cardAt(Value::list({1, 1})))
        stage().need("hand").setPosition(stage().fromWorld(first->parent()->toWorld({})));
}

void PairsBoard::openAlbum()
{
    openOver("ALBUM_DIALOG", {}, [this](const Value&) { settle(); });
}

void PairsBoard::showPrize(const Prize& prize, const char* title)
{
    openOver("COLLECT_LEVEL_DIALOG", {{"prize", PrizeParcel::wrap(prize)}, {"title", title}},
             [this](const Value&) { settle(); });
}

// --- Moves ---

void PairsBoard::pick(BoardGrid::Place place)
{
    constexpr double kMissShown = 0.9;
    Value pos = Value::list({place.row, place.column});
    // Only the second card of the miss is refused. The first one may be picked again and then
    // opens a new try.
    if (pos.sameAs(miss_[2])) return; // a double click would begin the next try with it
    turnMissBack();                   // a quick player need not wait for it
    PairsTable table = game_.getTable();
    // Read before the pick enters the cache, so that it names the first card of this try and not
    // the one picked now.
    Value open = table.openCard();
    PairCard* card = cardAt(pos);
    // Has to be asked before paying, because payForPick may begin a move and make the board busy.
    bool isFree = !isBusy();
    // Payment is tested last, so a tap on an open, found or absent card costs nothing.
    if (!card || table.stateAt(pos) != PairsTable::Hidden || !payForPick(open.exists())) return;

    bool isSecond = game_.addPairCache(pos), isPair = isSecond && table.faceAt(open) == card->face;
    card->setState(PairsTable::Open);
    onCardTurned(*card->parent(), isSecond, isPair);
    // A pair bursts without waiting for the server. When the answer names it again, burst finds it
    // done.
    if (isPair) burst(Value::list({open, pos}));
    if (isSecond && !isPair) {
        miss_ = Value::list({open, pos});
        auto turnBack = [this] {
            BoardKit::playSound("miss");
            turnMissBack();
        };
        stage().run(sequence(delay(kMissShown), call(turnBack)), kMissTag);
    }
    // Only a pick that began its own move settles it. One that joined a running request leaves
    // that to the request's end.
    if (isFree) settle();
}

// The first card of a try costs one play and the second none. A free board begins a move; a busy
// one takes the pick only while `takesPicks_` is set, by extending the move. If that fails, the
// offer of tokens waits until the move is over, and the pick is refused.
bool PairsBoard::payForPick(bool isSecond)
{
    int plays = isSecond ? 0 : 1;
    if (!isBusy()) return beginMove(plays);
    if (!takesPicks_) return false;
    if (extendMove(plays)) return true;
    afterMove([this] {
        offerTokens();
        sendDuePicks();
    });
    return false;
}

// Can be called at any time: it stops the timer, and without a miss the list is empty and nothing
// turns. `miss_` is emptied first, so a second call does not touch the cards again.
void PairsBoard::turnMissBack()
{
    stage().stop(kMissTag);
    for (Value miss = std::exchange(miss_, {}); const Value& pos : miss.list())
        if (PairCard* card = cardAt(pos)) card->setState(PairsTable::Hidden);
}

/// Pairs are sent at once, and misses when there are many. Without a connection it looks again later.
void PairsBoard::sendDuePicks()
{
    constexpr size_t kMostKept = 10;
    stage().stop(kResendTag);
    // One pair is enough to send, while misses alone wait until the cache has 10 entries.
    bool isDue = !game_.getTable().pairs.empty() || game_.getMatchingListCache().length() >= kMostKept;
    stage().need("offline").setVisible(isDue && !game_.canSend());
    // A busy board needs no timer, as onIdle looks again after the move.
    if (!isDue || isBusy()) return;
    // Tries again every half second until there is a connection or something else has begun a
    // move.
    if (!game_.canSend())
        stage().run(sequence(delay(0.5), call([this] { sendDuePicks(); })), kResendTag);
    else if (beginMove(0)) {
        // Set before sending, so that the player can go on turning cards while the answer is under
        // way.
        takesPicks_ = true;
        game_.sendLoveMatching(awaitMove([this](const Prize& prize) { playPairs(prize); }));
    }
}

void PairsBoard::useMagnifier()
{
    if (game_.getTable().isCleared()) return;
    if (game_.getMagnifierNum() < 1) return Banner::show("Match two magnifiers to win one.");
    if (!game_.canSend()) return Banner::show("The magnifier needs a connection.");
    // An open miss and unsent picks are settled before the magnifier is used, so that its request
    // starts from a table that the server knows too.
    turnMissBack();
    sendDuePicks();
    // Starts over from the top after the move, so the checks are made again: the picks may have
    // cleared the table meanwhile.
    if (isBusy()) return afterMove([this] { useMagnifier(); }); // the picks go first
    if (!beginMove(0)) return;
    BoardKit::pulse(stage().need("magnifier"));
    game_.createSpine("guide_icon_occ", stage().need("magnifier"));
    game_.sendLoveNotes(awaitMove([this](const Prize& prize) { playPairs(prize); }));
}

void PairsBoard::burst(const Value& pair)
{
    for (const Value& pos : pair.list()) {
        PairCard* card = cardAt(pos);
        // Leaves the whole function, sound included: a pair that burst when it was picked is not
        // played a second time by the answer.
        if (!card || card->state() == PairsTable::Found) return;
        card->setState(PairsTable::Found);
        // Runs on the card and not on its body, which is hidden by the end of the burst and would
        // hide the effect with it.
        card->run(
            sequence(delay(PairCard::kBurst), call([this, card] { game_.createSpine("dis_card", *card); })));
    }
    BoardKit::playSound("hit");
}

void PairsBoard::playPairs(const Prize& prize)
{
    Value reply = prize.reply();
    // After a passed level the table is about to be replaced, so no more picks may join this move.
    takesPicks_ = !reply.has("pass_level_reward");
    // A handle, as the cards may be dealt anew before the delayed call uses it; the stage then
    // serves instead. It ends up at the second card of the last pair.
    Handle<Node> source(stage().need("cards"));
    for (const Value& pair : reply["pair_list"].list()) {
        burst(pair);
        PairCard* card = cardAt(pair[2]);
        if (card) source = *card;
        if (card && card->face == PairsTable::kMagnifier)
            flyTo(stage().need("magnifier"), pair[2], "magnifier_icon.png", "accept_magnifier");
    }
    for (const auto& [id, pos] : reply["note_heart_info"].fields())
        flyTo(stage().need("album.icon"), pos, format("piece_%.0f.png", id.toNumber()), "accept_illustrated");

    // The long wait of 1.2 seconds covers a piece's flight, which takes 1.15. A passed level or a
    // cleared table gets the same time for its last burst.
    bool isLong =
        !reply["note_heart_info"].empty() || reply.has("pass_level_reward") || game_.getTable().isCleared();
    run(sequence(delay(isLong ? 1.2 : 0.25),
                 call([this, prize, source] { finishPairs(prize, source ? *source : stage()); })));
}

// Sends a picture from a card to `target`. Start and end are converted into the space of the
// "flying" layer, where the sprite lives. The end is fixed at the start, so a target that moves
// meanwhile is missed.
void PairsBoard::flyTo(Node& target, const Value& from, const std::string& picture, const char* spine)
{
    PairCard* card = cardAt(from);
    if (!card) return;
    Node& layer = stage().need("flying");
    Vec2 to = layer.fromWorld(target.worldCenter());
    auto& sprite = layer.add(std::make_shared<Sprite>(game_.getPicturePath(picture)));
    OnScreen::on(Layer::Win, sprite);
    sprite.setPosition(layer.fromWorld(card->parent()->toWorld({})));
    sprite.setScale(0);
    auto landed = [this, &target, &layer, to, spine] {
        BoardKit::pulse(target);
        BoardKit::playSound("win");
        game_.createSpine(spine, layer, to);
    };
    // Adds up to 1.15 seconds: 0.3 of waiting, 0.3 of growing, 0.15 of rest and 0.4 of flight. A
    // longer flight needs a longer wait in playPairs too.
    sprite.run(sequence(delay(0.3), eased(ease::backOut, scaleTo(0.3, 1.4f)), delay(0.15),
                        together(jumpTo(0.4, to, 90, 1), scaleTo(0.4, 0.6f)), call(landed), removeSelf()));
}
