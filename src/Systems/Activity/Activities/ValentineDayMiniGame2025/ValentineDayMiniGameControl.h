#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/MatchingPairs/PairsGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The newer matching game, whose album holds love notes. Its levels and its album are collected by commands
/// of their own. The state also has:
///
///     catalog, catalog_round              a count for each note, and the album's number
///     catalog_grand, catalog_collected    the prizes of LoveNotes::kMilestones, and how many are collected
///     pop_up                              1 until the player has been told of a new album
class ValentineDayMiniGameControl : public PairsGameController, public Single<ValentineDayMiniGameControl> {
public:
    ValentineDayMiniGameControl();

    void sendLoveCollectPassReward(Once<Prize> answered) { level_.send({}, std::move(answered)); }
    void sendLoveCollectCatalog(Once<Prize> answered) { catalog_.send({}, std::move(answered)); }
    void sendLoveSee() const;

    Album getAlbum(bool isJustFull = false) override;
    void markAlbumSeen() override;
    Value getLoveNotesCatalog() const { return state()["catalog"]; }
    /// The counts that the player has seen.
    Value getCacheLoveNotesCatalog() const;
    /// The ids whose count has grown since.
    std::vector<int> getNewLoveNotesCatalog() const;

    /// True for a first card and for a pair. A miss has one chance in two, drawn anew each second.
    static bool isShowLoveHeart(bool is_pairs, bool pairs_success);

    /// The album's number is held until it is cleared, so that its factor stays while a prize is shown.
    int64_t getGameCardCatalogRound() const;
    void clearCardCatalogRound() { catalog_round.reset(); }
    /// Which of the three backs the cards have. It is held too, so that a table outlasts its album.
    int getGameCardIndex() const;
    void clearCardIndex() { cardIndex_.reset(); }
    double getCardMul() const override;

    void reset() override;

private:
    Claim level_{*this, "matching_loves_collect_pass_reward",
                 [this](const Value& reply) { onGameReply("COLLECT_LEVEL_REWARD", reply); }};
    Claim catalog_{*this, "matching_loves_collect_catalog",
                   [this](const Value& reply) { onGameReply("COLLECT_CATALOG", reply); }};
    mutable std::optional<int64_t> catalog_round;
    mutable std::optional<int> cardIndex_;
};
