#pragma once

#include "rules/NewYearMiniGame2025/WishHotel.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"

/// The part of the NewYearController that answers from the wish hotel's state:
///
///     door                              [kind, state] for each: 0 is shut, 1 open, 2 an unfinished game
///     box, ans                          the detective's suitcases [number, opened] and clues [kind, number]
///     case_prizes                       his prize for each number of misses
///     firework_stage, firework_prizes   the rockets that went up, and the pot after each
///     act_wild                          the wishes, one for a pull
///     reward_pool, wish                 [tier, prize] for each entry, and [entry, prize] or nothing
///     pulls_to_wish                     the wish comes true within so many pulls, where the server tells it
///     wh_token_booster_list             the offers of the sale
class NewYearState : public MiniGameController {
public:
    using MiniGameController::MiniGameController;

    /// The copy, whose prizes have coins in place of cash. So have the stored ones afterwards.
    Value getData(bool is_new = false);
    static bool isBonusLevel(int level) { return WishHotel::isHighEnd(level); }
    /// The dialog key of the door game that waits to be finished; null without one.
    const char* getUnfinishedDoorGame() const;
    double getGrandPrize() const override;
    double getWishes() const { return getTokenByName("act_wild"); }

    // --- The lottery ---

    /// The entries of tiers 3, 4 and 5.
    static std::array<std::vector<Value>, 3> splitRewardPool(const Value& pool);
    /// By the kind of prize: candy, coins, chips, packs, stamps.
    static void sortRewardPool(std::vector<Value>& pool);
    /// An exclamation mark without a wish, and a day after the last visit.
    int getLotteryRedPointCnt() const;
    void refreshLotteryRedPointTs() const;
    void clearLotteryRedPointTs() const;

    // --- Candy. Round and style are kept until they are cleared, so a screen can finish showing the old
    // round ---

    int getGameCardCatalogRound() const;
    /// The style of the candy cards, 1 to 3.
    int getGameCardIndex() const;
    void clearCardCatalogRound() { catalogRound_.reset(); }
    void clearCardIndex() { cardIndex_.reset(); }
    /// The factor on the catalogue's prizes.
    double getCardMul() const override;
    std::string getCatalogPicture(int set, int piece) const override;
    /// The set is complete, and the player has not looked at it.
    bool isUnSeeCandy(int index, bool is_complete) const;
    bool isUnSeePiece(int set, int) const override { return isUnSeeCandy(set, isSetCandyComplete(set)); }
    /// Only a complete set counts as seen.
    void markSeeCandy(int index) const override;
    void clearCacheCandySee() const;

    // --- First views ---

    bool isFirstShowMathDialog() const;
    void updateShowMathEndTs() const;
    /// The values of the guide's steps 1, 2, 3 and 5.
    std::array<int, 4> getGuideList() const;
    void setGuideStep(int screen, int step) const;

    void reset() override;

private:
    std::string candySeeKey(int style, int set) const;
    void setLotteryEntry(double time) const;

    mutable std::optional<int> catalogRound_, cardIndex_;
    bool hasCopy_ = false;
};
