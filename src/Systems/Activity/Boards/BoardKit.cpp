/*
 * Fills a game's table of dialog makers, and holds the small effects and nodes that the boards
 * share. `install` registers makers under their keys. `openOver` later opens one by its key, and
 * checks both before opening and before answering that the board is still there. `showGain` and
 * `fly` add a child that removes itself once its actions end, so callers keep no pointer to it.
 * Nothing is stored here between calls: what must last lives in the game or in the node tree.
 */
#include "src/Systems/Activity/Boards/BoardKit.h"

#include "engine/core/Asked.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rules/Challenge/ChallengeRules.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/Boards/Dialogs/GameCatalogDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameGuideDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameLevelsDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GamePrizeDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameRulesDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/TokenShopDialog.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"

#include <cmath>

namespace {

// Wraps a constructor in a plain function, since the table below holds function pointers and C++
// gives no pointer to a constructor.
template <class Dialog>
std::shared_ptr<CreatorNode> makeGameDialog(MiniGameController& game, const Value& data)
{
    return std::make_shared<Dialog>(game, data);
}

// A maker is not told its key. `GamePrizeDialog` stands under four of them, so it can tell the
// cases apart only by the data and the game.
constexpr struct {
    const char* key;
    std::shared_ptr<CreatorNode> (*make)(MiniGameController&, const Value&);
} kKitDialogs[] = {
    {"GUIDE_DIALOG", makeGameDialog<GameGuideDialog>},
    {"CHOOSE_LEVEL_DIALOG", makeGameDialog<GameLevelsDialog>},
    {"COLLECT_LEVEL_DIALOG", makeGameDialog<GamePrizeDialog>},
    {"COLLECT_ROUND_DIALOG", makeGameDialog<GamePrizeDialog>},
    {"REPLAY_DIALOG", GameNoticeDialog::replay},
    {"TOKEN_SALE_DIALOG", GameNoticeDialog::outOfTokens},
    {"CHIPS_BUY_TOKEN_DIALOG", makeGameDialog<TokenShopDialog>},
    {"CONVERT_DIALOG", GameNoticeDialog::tokensBought},
    {"CATALOG_DIALOG", makeGameDialog<GameCatalogDialog>},
    {"CATALOG_PAGE_DIALOG", GameNoticeDialog::catalogPage},
    {"COLLECT_SET_DIALOG", makeGameDialog<GamePrizeDialog>},
    {"COLLECT_CATALOG_DIALOG", makeGameDialog<GamePrizeDialog>},
};

} // namespace

void BoardKit::install(MiniGameController& game, MiniGameController::MakeDialog board,
                       std::vector<Rule> rules)
{
    game.addDialog("MAIN_DIALOG", std::move(board));
    game.addDialog("RULE_DIALOG", [&game, rules = std::move(rules)](const Value& data) {
        return std::make_shared<GameRulesDialog>(game, data, rules);
    });
    // Keys for which `hasDialog` is false are passed over. `std::ref` makes `bind_front` hold a
    // reference; without it the controller itself would be copied into the maker.
    for (const auto& [key, make] : kKitDialogs)
        if (game.hasDialog(key)) game.addDialog(key, std::bind_front(make, std::ref(game)));
}

void BoardKit::openOver(const MiniGameController& game, CreatorNode& board, std::string_view dialogKey,
                        const Value& data, std::function<void(const Value&)> then)
{
    // The handle turns false once the board is gone, so a late answer never reaches a callback
    // that relies on it. A board that is just hiding counts as closed too.
    auto isOpen = [self = Handle<CreatorNode>(board)] { return self && !self->isHiding(); };
    auto closed = [isOpen, then = std::move(then)](const Value& result) {
        if (isOpen()) then(result);
    };
    // Key and data are copied because the opening may be put off until after this call, when the
    // caller's `string_view` may no longer be valid. The second callback passes an empty `Value`,
    // so `then` must cope with a result that has nothing in it.
    auto open = [&game, isOpen, closed, key = std::string(dialogKey), data] {
        if (isOpen()) game.openDialogByKey(key, data, {closed, [closed] { closed({}); }});
    };
    Asked::now() ? open() : OnScreen::await(Layer::Dialog, board, open);
}

Value BoardKit::levelPrize(const MiniGameController& game, const Prize& prize)
{
    // The reply is stored by now, so the current level is already the one after the prize: at
    // level 4 the prize was for 3. It never falls below 1, because 0 stands for the end of a
    // round.
    int level = game.endsRound(prize.reply()) ? 0 : std::max(1, game.getCurLevel() - 1);
    return {{"prize", PrizeParcel::wrap(prize)}, {"level", level}};
}

std::string BoardKit::tokenSource(const MiniGameController& game)
{
    // Both conditions must hold for the challenge sentence. A player below `kUnlockLevel` gets the
    // one about slots.
    bool hasLadder = User::getInstance().getLevel() >= ChallengeRules::kUnlockLevel;
    if (game.descriptor().spins.empty() && hasLadder)
        return "Win tokens as prizes of the challenge above the reels.";
    return "Spin any slot to earn tokens. Higher bets earn more.";
}

void BoardKit::showGain(Node& node, Vec2 at, double coins)
{
    if (coins == 0) return;
    Node& gain = node.add(CreatorUITools::getInstance().createUi("game_boards/ui/gain"), 10);
    gain.setName("gain");
    OnScreen::on(Layer::Win, gain);
    // The sign is set by hand and the amount formatted without it, so that a loss has one minus.
    gain.need<Label>("coins").setText((coins > 0 ? "+" : "-") +
                                      FONTS::format(std::abs(coins), false, false, 3));
    gain.setPosition(at);
    gain.setScale(0);
    // Takes 1.15 seconds in all: 0.2 to grow, 0.7 to rise by 30, and 0.25 for the last 20 while it
    // fades.
    gain.run(sequence(eased(ease::backOut, scaleTo(0.2, 1)), moveBy(0.7, {0, 30}),
                      together(moveBy(0.25, {0, 20}), fadeOut(0.25)), removeSelf()));
}

void BoardKit::fly(Node& stage, const std::string& picture, Node& from, Node& to,
                   std::function<void()> landed)
{
    constexpr float kSide = 100;
    Node& flier = fitInto(stage.add(std::make_shared<Sprite>(picture), 10), kSide);
    OnScreen::on(Layer::Win, flier);
    // Both ends are turned into the stage's coordinates when the flight begins. If `to` moves
    // during it, the picture still lands at the old point.
    flier.setPosition(stage.fromWorld(from.toWorld({})));
    flier.run(sequence(jumpTo(kFlightTime, stage.fromWorld(to.toWorld({})), 140, 1), call(std::move(landed)),
                       removeSelf()));
}

Button* BoardKit::buttonAt(Node& node, Vec2 place)
{
    // A hidden node hides its whole branch from the search.
    if (!node.isVisible()) return nullptr;
    const auto& children = node.children();
    // Goes from the last child to the first, so of two siblings that overlap the later one wins.
    // Children come before their parent, and are searched even when the point is outside the
    // parent's own box.
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (Button* button = buttonAt(**child, place)) return button;
    return node.containsWorld(place) ? dynamic_cast<Button*>(&node) : nullptr;
}

Node& BoardKit::fitInto(Node& node, float side)
{
    // A node of 200 x 50 with a side of 100 gets the scale 0.5. The 1 keeps a node without a size
    // from dividing by zero.
    node.setScale(side / std::max({node.width(), node.height(), 1.f}));
    return node;
}

Label& BoardKit::addText(Node& parent, std::string_view text, float size, float width)
{
    auto& label = parent.add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", size));
    label.setOutline(Color::hex(0x1A1030), 3);
    label.setAlign(HAlign::Center, VAlign::Center);
    label.shrinkToWidth(width);
    label.setText(text);
    return label;
}

Node& BoardKit::createRatioNode(Node& catalog, double mul)
{
    Node& badge = catalog.add(CreatorUITools::getInstance().createUi("game_boards/ui/catalog_ratio"));
    badge.setPosition(250, 430);
    // Compared with a tolerance, as a computed factor may miss 1.1 by a rounding error.
    auto isFactor = [mul](double factor) { return std::abs(mul - factor) < 1e-9; };
    badge.setVisible(!isFactor(1));
    for (const auto& [colour, factor] : {std::pair("Red", 1.1), std::pair("Ye", 1.2)}) {
        badge.need(std::string("Sprite_Bg") + colour).setVisible(isFactor(factor));
        auto& label = badge.need<Label>(std::string("Label_Ratio") + colour);
        label.setVisible(isFactor(factor));
        // In doubles, 1.1 - 1 times 100 is slightly more than 10. Fourteen digits round that away
        // and leave "+10%".
        label.setText(format("+%.14g%%", (mul - 1) * 100));
    }
    return badge;
}

/// By the game's own skeleton, if it has one.
void BoardKit::tagAsNew(const MiniGameController& game, Node& cell, float side)
{
    const Vec2 at{side * 0.35f, side * 0.4f};
    // The picture below is only the fallback for a game whose `createSpine` returns null.
    if (game.createSpine("new_tag", cell, at)) return;
    Node& tag = cell.add(std::make_shared<Sprite>("game_boards/nopack/new.png"));
    tag.setName("new");
    tag.setPosition(at);
    ActionTools::respirationNode(tag);
}

void BoardKit::pulse(Node& node, float scale)
{
    constexpr int kPulseTag = 7301;
    // Stops just the earlier pulse, by its tag; other actions of the node run on. The start is set
    // from `scale` and not from the present size, so quick repeats do not add up.
    node.stop(kPulseTag);
    node.setScale(scale * 1.1f);
    node.run(sequence(scaleTo(0.06, scale * 1.25f), eased(ease::backOut, scaleTo(0.22, scale))), kPulseTag);
}

void BoardKit::playSound(std::string_view name)
{
    Jukebox::playMusic(name, {.resPath = "game_boards/sounds/"});
}
