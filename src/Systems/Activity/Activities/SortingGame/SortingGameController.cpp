/*
 * Keeps the order of a sorting game's items across the stored state, a local cache and the guess
 * requests. getArrangement() merges the found items with the cached places, and savePosListCache()
 * writes the entries that it reads the next time. consume() sends an arrangement as a guess, and
 * the reply goes to tellReply().
 */
#include "src/Systems/Activity/Activities/SortingGame/SortingGameController.h"

#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/SortingGame/SortingBoard.h"

namespace {

// Numbers outside 0 to 7 are clamped, so 9 becomes 7 and -1 becomes 0, the mark of a free place.
std::vector<int> sortingItemsOf(const Value& list)
{
    std::vector<int> items;
    for (const Value& item : list.list())
        items.push_back(static_cast<int>(std::clamp<int64_t>(item.integer(), 0, 7)));
    return items;
}

} // namespace

MiniGameDescriptor SortingGameController::describe(const GameFacts& facts, std::string name,
                                                   std::string events)
{
    auto game = MiniGameDescriptor::seasonal(facts, std::move(name), std::move(events));
    game.tokenIcon = "token_63x84.png";
    game.popupNameEnum.insert(
        {{"COLLECT_LEVEL_DIALOG", game.name + "_chest"}, {"TOKEN_SALE_DIALOG", game.name + "_no_token"}});
    return game;
}

SortingGameController::SortingGameController(MiniGameDescriptor descriptor, std::string command)
    : MiniGameController(std::move(descriptor)),
      guess_(*this, std::move(command), [this](const Value& reply) { tellReply(reply); })
{
}

void SortingGameController::installScreens()
{
    // getItemsName() is pure virtual in this class, so this has to run from the constructor of the
    // derived game and not from this class's own.
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<SortingBoard>(*this, data); },
        {{"cover.png",
          "The " + getItemsName() + " are hidden in a secret order. Swap yours, then check them."},
         {"hints.png",
          "A green mark is right. With a yellow one it is one place off, with a red one further."},
         {"hero.png", "Each one found pays coins. Find them all to win the level's prize."}});
}

void SortingGameController::consume(const std::vector<int>& guess, Once<Prize> answered)
{
    // Kept before the request goes out, so getGuessList() already returns this guess when the
    // answer arrives.
    guess_list = guess;
    Value list = Value::table();
    for (int item : guess) list.add(item);
    guess_.send({{"guess_list", list}}, std::move(answered));
}

std::vector<int> SortingGameController::getArrangement() const
{
    std::vector<int> items = sortingItemsOf(state()["item_list"]),
                     places = sortingItemsOf(state()["found_list"]);
    places.resize(items.size());
    // Refuses a place out of range or taken, and an item that is foreign or already placed. With
    // items 3, 1, 5, found 0, 1, 0 and a cached 5 at x 1, the places become 5, 1, 0, and the last
    // loop puts 3 into the remaining one.
    auto put = [&](int item, int64_t place) {
        bool isFree = place >= 0 && place < std::ssize(places) && places[place] == 0;
        if (isFree && std::ranges::count(items, item) && !std::ranges::count(places, item))
            places[place] = item;
    };
    for (const Value& entry : libMM::getTableForKey(cacheKey()).list())
        put(static_cast<int>(entry["item"].integer()), entry["x"].integer() - 1);
    for (int item : items) put(item, std::ranges::find(places, 0) - places.begin());
    return places;
}

void SortingGameController::savePosListCache(const std::vector<int>& arrangement) const
{
    Value entries = Value::table();
    // x counts from 1, as the state's lists do; getArrangement() takes the 1 off again. Found
    // items are left out, since found_list already fixes their places.
    for (int x = 1; x <= std::ssize(arrangement); ++x)
        if (state()["found_list"][x] == 0) entries.add({{"x", x}, {"item", arrangement[x - 1]}});
    libMM::setTableForKey(cacheKey(), entries);
}

bool SortingGameController::wasTried(const std::vector<int>& arrangement) const
{
    for (const Value& tried : state()["try_list"].list())
        if (sortingItemsOf(tried["guess_list"]) == arrangement) return true;
    return false;
}

std::vector<Vec2> SortingGameController::checkPosConfig(size_t items)
{
    static const std::map<size_t, std::vector<Vec2>> positions = {
        {3, {{-77, -10}, {0, -10}, {77, -10}}},
        {4, {{-114, -10}, {-33, -10}, {33, -10}, {114, -10}}},
        {5, {{-40, 12}, {40, 12}, {-77, -22}, {0, -22}, {77, -22}}},
        {6, {{-77, 12}, {0, 12}, {77, 12}, {-77, -22}, {0, -22}, {77, -22}}},
        {7, {{-77, 12}, {0, 12}, {77, 12}, {-114, -22}, {-33, -22}, {33, -22}, {114, -22}}},
    };
    // at() throws for a missing key, hence the test before it.
    return positions.contains(items) ? positions.at(items) : std::vector<Vec2>();
}
