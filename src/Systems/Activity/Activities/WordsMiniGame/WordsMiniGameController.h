#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The word game: packs of letter cookies fill the words on a baking tray. The state has:
///
///     map                 {type, rows}; a row is {word, color, filled}, with a flag for each letter
///     pack_token_cost     for each pack type, in plays
///     pack_cookie_count   for each pack type
///     crumb               the cookies that did not fit
///     crumb_target        so many of them make one that does
class WordsMiniGameController : public MiniGameController, public Single<WordsMiniGameController> {
public:
    WordsMiniGameController();

    /// The reply is also pushed as ON_GET_COOKIE, after the game's state is announced and before its pass's.
    void requestGetCookie(int pack_type, Once<Prize> answered);
    /// In debug runs, the next pack holds the cookies of these plates: a list of [row, column].
    void setWordsCheat(const Value& cheat) { cheat_ = cheat; }

    Value getMap() const { return state()["map"].isTable() ? state()["map"] : Value::table(); }
    /// A frame of the letters' sheet; the first colour's "A" for a cookie that does not exist.
    static std::string getCharPath(char letter, int64_t color);
    /// The plates that the latest pack has filled, as [row, column].
    static Value getNewCharList();
    static void setNewCharList(const Value& list);

private:
    bool checkExtraUnlockConditions() const override;
    void responseGetCookie(const Value& reply) const;

    static constexpr const char* kCookie = "words_game_get_cookie";
    Claim cookie_{*this, kCookie, [this](const Value& reply) { responseGetCookie(reply); }};
    Value cheat_;
};
