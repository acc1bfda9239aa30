/*
 * Shows a tray of words whose plates are filled with letter cookies, and below or beside it the
 * packs to buy. Picking a pack sends a request, and its reply is played as one timed sequence: the
 * cookies are dealt, land on plates or in the jar, and finished words celebrate before finishMove
 * is called. dealCookies and celebrateWords only plan their actions and return the second at which
 * they end, which is how the parts are joined. The nodes change with each landing, while the full
 * picture comes from showState.
 */
#include "src/Systems/Activity/Activities/WordsMiniGame/WordsMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/WordsMiniGame/WordsMiniGameConfig.h"
#include "src/Systems/Activity/Activities/WordsMiniGame/WordsMiniGameController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/PickOne.h"
#include "src/UI/Labels/Known.h"

WordsMainDialog::WordsMainDialog(WordsMiniGameController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    Sheets::load("activities/words_mini_game/textures/char.plist");
    WordsMainDialog::onScreenResize();
}

void WordsMainDialog::onScreenResize()
{
    constexpr float kColumn = 260;
    GameBoard::onScreenResize();
    float side = growBeside(stage().need("bench"), {716, 806}, {0, 145}, kColumn);
    // Kept for showPacks, which builds the row anew and has to set it upright again.
    isBeside_ = side > 0;
    stage().need("packs").setPosition(isBeside_ ? Vec2{side, 0} : Vec2{0, -402});
    stage().need("packs").setScale(isBeside_ ? 1.15f : 1);
    // The constructor gets here before showPacks has made the row, so it may be missing.
    if (auto* packs = stage().find<PickOne>("packs.row")) packs->setUpright(isBeside_);
}

// --- The state ---

void WordsMainDialog::showState()
{
    stage().need("flying").removeAllChildren();
    showTray();
    showPacks();
    showCrumbs(game_.getTokenByName("crumb"));
}

void WordsMainDialog::onIdle()
{
    // The jar's hint has its turn only when the first guide has nothing to show.
    if (guide(1, stage().need("packs"), "Pick a pack of cookies and help me fill my tray with words!"))
        return;
    if (game_.getTokenByName("crumb") > 0)
        guide(2, stage().need("bench.jar"), "Spare cookies land here. A full jar bakes one that we need.");
}

void WordsMainDialog::showTray()
{
    constexpr float kTraySide = 640, kPlateSide = 100, kLargest = 1.3f;
    Value rows = game_.getMap()["rows"];
    const auto& map =
        game_.getMap()["type"] == "special" ? WordsMiniGameConfig::special : WordsMiniGameConfig::normal;
    // At least 1, since pos_y is read at count - 1, and at most the rows that the layout knows.
    int count = std::clamp(static_cast<int>(rows.length()), 1, map.row);
    float top = map.pos_y[0], bottom = map.pos_y[count - 1];
    Node& tray = stage().need("bench.tray");
    tray.removeAllChildren();
    // Starts at 1, so that a tray without letters does not divide by 0 below.
    size_t longest = 1;
    for (const Value& row : rows.list()) longest = std::max(longest, row["word"].text().size());
    // The tightest of three limits: the largest scale, the height of the rows and the width of the
    // longest word. Eight letters spaced by 100 allow 640 / 800 = 0.8 at most.
    float scale = std::min({kLargest, kTraySide / (top - bottom + kPlateSide),
                            kTraySide / (map.spacing_x * static_cast<float>(longest))});
    tray.setScale(scale);
    // Few rows get more air.
    float spread = std::clamp(kTraySide / scale / (top - bottom + 2 * kPlateSide), 1.f, 1.6f);
    // The size of a cookie on its plate, which dealCookies needs as the goal of the flight.
    cookieScale_ = tray.scale().x * map.char_base_scale;

    for (int number = 1; number <= count; ++number) {
        Value row = rows[number];
        std::string word = row["word"].text().substr(0, map.col);
        auto& line = tray.add(std::make_shared<BoardGrid>(1, word.size(), Size{map.spacing_x, kPlateSide}));
        line.setName("word_" + std::to_string(number));
        // Measured from the middle between the first and last row, so that the spread pushes both
        // outwards evenly.
        line.setPosition(0, spread * (map.pos_y[number - 1] - (top + bottom) / 2));
        // The last row has full size and each one above is smaller by diff_scale: with four rows
        // and 0.05, the first gets 0.85.
        line.setScale(1 - map.diff_scale * static_cast<float>(count - number));
        for (int column = 1; column <= line.columns; ++column) {
            Node& cell = line.cell({1, column});
            // No 0 among the filled marks means that the word is finished, and all of its plates
            // turn gold.
            const char* plate = row["filled"].placeOf(0) == 0 ? "plate_gold.png" : "plate.png";
            cell.add(std::make_shared<Sprite>(game_.getPicturePath(plate))).setScale(map.plate_base_scale);
            auto& cookie = cell.add(
                std::make_shared<Sprite>(game_.getCharPath(word[column - 1], row["color"].integer())));
            cookie.setName("cookie");
            cookie.setScale(map.char_base_scale);
            // An empty plate hints at the letter and colour that it takes.
            if (row["filled"][column] != 1) cookie.setOpacity(115);
        }
    }
    // The tag goes only on plates that the state shows as filled, so a place that is no longer on
    // the tray is passed over.
    for (const Value& place : game_.getNewCharList().list())
        if (Node* plate = plateAt(place[1], place[2]); plate && rows[place[1]]["filled"][place[2]] == 1)
            game_.createSpine("new_tag", *plate, {22, 38});
}

Node* WordsMainDialog::plateAt(const Value& row, const Value& column) const
{
    // A cookie without a row finds no plate here. That is how dealCookies and land know that it
    // belongs in the jar.
    return stage().find("bench.tray.word_" + std::to_string(row.integer()) + ".cell_1_" +
                        std::to_string(column.integer()));
}

void WordsMainDialog::showPacks()
{
    constexpr const char* kLines[] = {"A quick bite", "Best value", "They all fit!"};
    std::vector<PickOne::Choice> packs;
    // The types count from 1, in step with the lines, and index both tables of the state.
    for (int type = 1; const char* line : kLines) {
        double price = game_.state()["pack_token_cost"][type].number() * game_.getTokenPerConsume();
        Value cookies = game_.state()["pack_cookie_count"][type];
        packs.push_back({game_.getPicturePath(format("pack_%d.png", type)),
                         cookies ? counted("{} COOKIE(S)", cookies.number()) : "", line, game_.getIconPath(),
                         price, price <= game_.getToken()});
        ++type;
    }
    auto& row = PickOne::fill(stage().need("packs"), packs,
                              [this](int type) { afterMove([this, type] { openPack(type); }); });
    row.setName("row");
    row.setUpright(isBeside_);
}

void WordsMainDialog::showCrumbs(double count) const
{
    // Without crumbs in the state the target stays empty, and the bar is set to 0 instead of
    // dividing by it.
    Value target = game_.state().has("crumb") ? game_.state()["crumb_target"] : Value();
    double all = target.number();
    stage().need<SpriteBar>("bench.jar.bar").setPercentage(all > 0 ? 100 * count / all : 0);
    Known::showCount(stage().need<Label>("bench.jar.count"), count, target);
}

// --- A pack ---

void WordsMainDialog::openPack(int type)
{
    // A refused move leaves the row as it is and sends nothing.
    if (!beginMove(game_.state()["pack_token_cost"][type].number())) return;
    stage().need<PickOne>("packs.row").showPicked(type);
    game_.requestGetCookie(type, awaitMove([this, type](const Prize& prize) { playPack(type, prize); }));
}

void WordsMainDialog::playPack(int type, const Prize& prize)
{
    Value cookies = prize.reply()["cookie_list"], filled = Value::table();
    for (const Value& cookie : cookies.list())
        if (cookie.has("row")) filled.add(Value::list({cookie["row"], cookie["col"]}));
    // Has to be set before finishMove, as showTray reads it for the tags. After a passed level it
    // is empty, because these places belonged to the old tray.
    game_.setNewCharList(prize.reply().has("pass_level_reward") ? Value() : filled);

    Node& pack = stage().need<PickOne>("packs.row").picture(type);
    Vec2 from = stage().fromWorld(pack.worldCenter());
    pack.run(fadeOut(0.3));
    game_.createSpine("start_tips_fx", stage().need("flying"), from);
    // The inner call plans the flights first and gives the second at which the words may start.
    double seconds = celebrateWords(prize.reply()["word_list"], dealCookies(cookies, from));
    run(sequence(delay(seconds), call([this, prize] { finishMove(prize, stage().need("bench.tray")); })));
}

/// The pack's cookies spread out in a row over the tray, and then go to their plates or into the jar, one
/// after the other.
double WordsMainDialog::dealCookies(const Value& cookies, Vec2 from)
{
    constexpr double kSpread = 0.55, kStep = 0.11, kFlight = 0.32;
    constexpr float kRowY = -250, kPitch = 96, kShownScale = 0.7f;
    Vec2 jar = stage().fromWorld(stage().need("bench.jar.icon").worldCenter());
    float plateScale = stage().need("bench").scale().x * cookieScale_;
    float x = stage().need("bench").x() + kPitch / 2;
    // Centres the row, in which cookies from the jar take no place: three others start 96 left of
    // the bench's middle, then 0 and 96 right.
    for (const Value& cookie : cookies.list()) x -= cookie.has("from_jar") ? 0 : kPitch / 2;

    double wait = kSpread;
    for (const Value& cookie : cookies.list()) {
        auto& sprite = stage().need("flying").add(std::make_shared<Sprite>(
            game_.getCharPath(cookie["char"].text("A")[0], cookie["color"].integer())));
        // A cookie from the jar stays invisible at this scale until its own jump makes it grow.
        sprite.setScale(0);
        if (cookie.has("from_jar")) {
            wait += kFlight; // until the cookie that fills the jar has landed
            sprite.setPosition(jar);
        } else {
            sprite.setPosition(from);
            sprite.run(eased(ease::backOut, together(moveTo(0.3, {x, kRowY}), scaleTo(0.3, kShownScale))));
            x += kPitch;
        }
        Node* plate = plateAt(cookie["row"], cookie["col"]);
        Vec2 to = plate ? stage().fromWorld(plate->toWorld({})) : jar;
        sprite.run(sequence(
            delay(wait), together(jumpTo(kFlight, to, 70, 1), scaleTo(kFlight, plate ? plateScale : 0.25f)),
            call([this, cookie] { land(cookie); }), removeSelf()));
        wait += kStep;
    }
    // Three cookies from the pack leave at 0.55, 0.66 and 0.77 s. The last lands at 1.09, and 1.35
    // is returned, which leaves a short rest.
    return wait + kFlight + 0.15;
}

void WordsMainDialog::land(const Value& cookie)
{
    Node* plate = plateAt(cookie["row"], cookie["col"]);
    BoardKit::playSound(plate ? "hit" : "miss");
    BoardKit::pulse(plate ? *plate : stage().need("bench.jar.icon"));
    if (cookie.has("crumb")) showCrumbs(cookie["crumb"].number());
    if (!plate) return;
    // showTray has drawn this cookie faintly as a hint. It turns solid just as the flying one
    // removes itself, so the two look like one.
    plate->need("cookie").setOpacity(255);
}

/// The letters of each finished word jump in a wave, and its coins rise from it.
double WordsMainDialog::celebrateWords(const Value& words, double wait)
{
    for (const Value& word : words.list()) {
        Value row = word["row"];
        if (Node* first = plateAt(row, 1)) {
            Vec2 at = stage().fromWorld(first->parent()->toWorld({}));
            run(sequence(delay(wait + 0.3), call([this, at, word] {
                             BoardKit::showGain(stage(), at, word["coins"].number());
                         })));
        }
        // Runs until the word has no more plates. Each letter starts 0.05 s after the one before.
        for (int column = 1; Node* plate = plateAt(row, column); ++column)
            plate->run(sequence(delay(wait + 0.05 * column), jumpBy(0.3, {}, 30, 1),
                                call([this, plate] { game_.createSpine("mainfx", *plate); })));
    }
    // Without a finished word there is no sound and no extra time.
    if (words.empty()) return wait;
    run(sequence(delay(wait), call([] { BoardKit::playSound("win"); })));
    // Long enough for twelve letters, whose last jump ends at 0.6 + 0.3 s.
    return wait + 0.9;
}
