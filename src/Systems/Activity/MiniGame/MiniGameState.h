#pragma once

#include "src/Systems/Activity/MiniGame/MiniGameDescriptor.h"

/// The part of a MiniGameController that answers from the server's block. All answers are current; only
/// getData() and getCurToken() may lag behind, for screens that are still showing a change.
class MiniGameState : public BaseActController {
public:
    explicit MiniGameState(MiniGameDescriptor descriptor);

    const MiniGameDescriptor& descriptor() const { return descriptor_; }
    /// The stored block itself: read it, and do not keep it.
    Value state() const { return activity(getActId()); }
    /// A copy, which a game that `holdsCopy` keeps until `is_new`.
    Value getData(bool is_new = false);
    /// Announces all states in the reply's `activity_data`, which are stored. False when the game's own is
    /// missing.
    bool tellReply(const Value& reply) const;

    // --- Tokens ---

    virtual double getToken() const { return getTokenByName(descriptor_.currency); }
    double getTokenByName(std::string_view name) const { return state()[name].number(); }
    /// The server tells that there are fewer. When it does not tell, it is asked, and may refuse.
    bool lacks(std::string_view name, double count = 1) const
    {
        return state().has(name) && getTokenByName(name) < count;
    }
    /// The full mark of the token bar.
    double getMaxToken() const;
    /// So many tokens fill the bar. Any number does while nobody tells its full mark.
    virtual bool isFull(double tokens) const { return tokens >= getTokenByName("token_count"); }
    /// The way to the next tokens from spins, in whole percent.
    virtual int getTokenProgress() const;
    double getBoosterNum() const { return getTokenByName(descriptor_.boosterField); }
    double getBoosterEndTs() const { return getTokenByName("booster_end"); }
    /// The next tokens from spins are doubled: so many times, or until a moment.
    bool hasBooster() const;
    /// An exclamation mark while a play can be paid, else 0.
    virtual int getRedPointCnt() const;
    /// The count that screens show while tokens fly. `update` takes the stored one.
    double getCurToken(bool update = false);
    void updateToken(double value) { shownTokens_ = value; }
    void addToken(double delta);

    // --- Multiplier: the tokens that a play costs, and the factor on its prizes ---

    bool isNeedChooseMul() const;
    std::vector<int> getMulList() const;
    int getSuggestMul() const;
    int getChoseMulti() const;
    double getTokenPerConsume() const { return std::max(1, getChoseMulti()); }
    /// From this multiplier on, the prizes have golden cards.
    static int getGoldenCardMul() { return 5; }

    // --- Bets ---

    double getSystemMul1m() const;
    /// The smallest bet that earns tokens, on the standard scale and in the player's coins.
    static double getTarBet() { return 200'000; }
    double getTargetBet() const;
    /// The bet on the standard scale.
    double getSystemMulBet(double bet) const;
    /// Infinite when the server has not said what a dollar is worth.
    double getBetDollar(double bet) const;
    double getTokenNum(double bet) const;
    virtual double getMaxTokenNum() const;
    /// Empty when the block's `rlv` lies beyond the table.
    std::optional<double> getSpinTokenNum() const;
    int getABType() const;

    // --- Levels, counted from 1 ---

    virtual int getCurLevel() const;
    int getMaxLevel() const;
    /// This reply, which is stored, has passed the last level of a round, so that the next one has begun.
    bool endsRound(const Value& reply) const
    {
        return (reply.has("pass_level_reward") || reply.has("grand_reward")) && getCurLevel() == 1;
    }
    /// A copy of the descriptor, with its cash as coins; empty for a level without one.
    Value getLevelPrize(int level) const;
    /// The coins of the last prize in the list.
    virtual double getGrandPrize() const;
    bool getGrandUp() const { return state()["grand_up"] == 1; }

    // --- Time and lock ---

    double getEndTs() const;
    bool getIsActUnlock() const;
    int getLevelMinimum() const { return descriptor_.LEVEL_MINIMUM; }
    /// It runs, is unlocked, and its own package is there.
    bool canPlay() const;

    void reset() override;

protected:
    virtual bool checkExtraUnlockConditions() const { return true; }
    /// The tokens for a spin at a bet of so many dollars, which may be infinite.
    virtual double curveAt(double dollars) const;

private:
    bool isSound(const Value& told) const;

    MiniGameDescriptor descriptor_;
    Value copy_;
    std::optional<double> shownTokens_;
};
