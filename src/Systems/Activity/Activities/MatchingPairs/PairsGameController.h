#pragma once

#include "rules/MatchingPairs/PairsTable.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Prize.h"

/// What both editions of the matching game share. Picks are played on the device at once and kept there, as
/// the matching list of PairsTable's entries, until they are sent. The state has:
///
///     map                the cards, as in PairsTable
///     note_heart_info    the positions of the cards that carry a piece of the album, by its id as text
///     act_wild           the magnifiers, each of which finds a pair
///     pass_level_reward  eight levels, and the grand prize
class PairsGameController : public MiniGameController {
public:
    /// Over the prize of an album that a move has filled.
    static constexpr const char* kFullAlbumTitle = "ALL KEEPSAKES!";

    struct Album {
        struct Milestone {
            int pieces;
            Value prize;
            bool isCollected = false;
            const char* spine = "show_lizi";
        };
        const char* title;
        Value counts;
        std::vector<int> unseen; // ids
        std::vector<Milestone> milestones;
        bool isPrizeDue = false;
    };
    /// For debug runs: `cheat_flag` 1 clears the table, and `map` takes the place of the server's.
    struct Cheat {
        int cheat_flag;
        Value map;
    };

    /// What is left after the picks that the server has not answered yet.
    double getToken() const override;
    double getMagnifierNum() const { return getTokenByName("act_wild"); }
    static bool hasMagnifier(const Value& state) { return state["act_wild"].number() >= 1; }
    int64_t getIsFirstSeeNewRound() const;
    /// Empty for a card without a piece of the album.
    static std::optional<int> getNoteId(const Value& pos, const Value& note_heart_info);

    /// `isJustFull`: as it was before the server emptied it for its prize.
    virtual Album getAlbum(bool isJustFull = false) = 0;
    virtual void markAlbumSeen() = 0;
    /// The latest move has found the last keepsake.
    bool hasFilledAlbum() const { return hasFilledAlbum_; }

    // --- Picks ---

    /// The server's cards, with all picks since played on them.
    PairsTable getTable() const;
    /// True when the pick is the second of its try.
    bool addPairCache(const Value& pos) const;
    /// Empty when the picks belong to an earlier run of the event.
    Value getMatchingListCache() const;
    void setMatchingListCache(const Value& list) const;
    void clearMatchingListCache() const;

    /// The player is online, and no picks are on their way.
    bool canSend() const;
    /// `callback` gets an empty prize at once when nothing is sent; the picks then stay on the device.
    void sendLoveMatching(Once<Prize> callback, const Cheat& cheat = {});
    /// Sends the picks while no board waits for the answer.
    void sendLeftPicks();
    /// Sends the picks, and then uses a magnifier.
    void sendLoveNotes(Once<Prize> callback);
    /// Stores the reply, and pushes it as this event of the game's group.
    void onGameReply(const char* event, const Value& reply);

protected:
    static MiniGameDescriptor describe(const GameFacts& facts, std::string name, std::string events);
    /// `keepsLonePick`: an open card stays in the matching list after it was sent.
    PairsGameController(MiniGameDescriptor descriptor, bool keepsLonePick);
    void installScreens(MakeDialog board, std::string albumRule);

    std::string deviceKey(std::string_view name) const;

private:
    Once<Prize> watchAlbum(Once<Prize> answered);

    bool keepsLonePick_, hasFilledAlbum_ = false;
    Value sent_; // the list of the latest request, until its reply
};
