#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The code guessing: the keys of a safe are tried one by one until its code is complete. The state has:
///
///     map                   for each symbol of the keypad, a CodeKeypad::KeyMark
///     answer                the code, with a text that is no symbol for those still to find
///     tool                  tokens that pay only for the removal of wrong symbols
///     misses                so many of `misses_per_tool` wrong guesses towards the next tool
///     marquee_answer        the gold symbol, once it is found
///     marquee_reward_list   the lamps' prizes, reward descriptors or {tools}
///     marquee_info          the prizes that wait to be collected: {index, reward}
class FatherActController : public MiniGameController, public Single<FatherActController> {
public:
    FatherActController();

    /// All three are also pushed: as ON_GUESS_CODE, ON_EXCLUDE_WRONG_ANSWER with the list of their numbers,
    /// and ON_COLLECT_MARQUEE_REWARD with the reply.
    void requestGuessCode(int number, Once<Prize> answered);
    void requestRemoveWrongChoice(Once<Prize> answered) { remove_.send(Value::table(), std::move(answered)); }
    void requestCollectMarqueeReward(Once<Prize> answered)
    {
        marquee_.send(Value::table(), std::move(answered));
    }

    /// A copy of the state with numbers in place of all symbols.
    Value getActData() const;
    Value getMarqueeRewardResult() const;
    /// Null for a text that is no symbol.
    static Value getNumberByChar(std::string_view symbol);
    /// "0" for a number outside the alphabet.
    static std::string getCharByNumber(int number);

    /// The server marks the third step with the first guess. It counts as seen once that has been shown.
    bool hasSeenGuide(int step) const override;
    void clearRemotePreUpdate() { bRemotePreUpdate = false; }

private:
    void responseGuessCode(const Value& reply);
    void responseRemoveWrongChoice(const Value& reply) const;
    void responseCollectMarqueeReward(const Value& reply) const;

    Claim guess_{*this, "crack_code_guess", [this](const Value& reply) { responseGuessCode(reply); },
                 Refusal::noState};
    Claim remove_{*this, "crack_code_remove",
                  [this](const Value& reply) { responseRemoveWrongChoice(reply); }, Refusal::noState};
    Claim marquee_{*this, "crack_code_collect_marquee_reward",
                   [this](const Value& reply) { responseCollectMarqueeReward(reply); }};
    bool bRemotePreUpdate = false;
};
