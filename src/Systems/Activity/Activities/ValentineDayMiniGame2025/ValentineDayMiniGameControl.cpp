/*
 * Describes the love notes game to the shared pairs code and supplies its album, its seen marks
 * and the look of its cards. The album's round drives both the card backs and the prize factor.
 * Both values are worked out on first use and then held, until the board or reset() clears them.
 * Notes count as new while their count is above the stored one, and markAlbumSeen ends that by
 * storing the present counts.
 */
#include "src/Systems/Activity/Activities/ValentineDayMiniGame2025/ValentineDayMiniGameControl.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "rules/Games.h"
#include "rules/MatchingPairs/LoveNotes.h"
#include "rules/MiniGame/CatalogRound.h"
#include "src/Common/Feature.h"
#include "src/Model/libMM.h"
#include "src/Network/Reports.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/MatchingPairs/PairsAlbumDialog.h"
#include "src/Systems/Activity/Activities/ValentineDayMiniGame2025/LoveNotesBoard.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"

namespace {

const Feature<ValentineDayMiniGameControl> loveNotesFeature;
const CardStampChallengeConfig::Game loveNotesStamps(Games::kValentineDayMiniGame2025.id,
                                                     {"matching_loves_matching"});

MiniGameDescriptor withLoveNotes(MiniGameDescriptor game)
{
    game.storing = MiniGameDescriptor::Storing::TopLevel;
    // These become full command names, such as "matching_loves_note".
    for (const char* move : {"matching", "note", "collect_catalog", "collect_pass_reward"})
        game.wholeIn.push_back("matching_loves_" + std::string(move));
    game.highBonusPicture = "illustrated/illustrated6.png";
    game.popupNameEnum.insert({{"CHIPS_BUY_TOKEN_DIALOG", game.name + "_buy_token"},
                               {"NEW_ALBUM_DIALOG", game.name + "_new_album"}});
    game.spines = {{"lion_hander", {"lion_hand/gonghuixiaoshou", "idle", 999}},
                   {"dis_card", {"zjm/1zjm_hide", "animation", 1, false}},
                   {"notes_mega", {"_4Candy/mega", "animation", 1}},
                   {"notes_minor", {"_4Candy/minor", "animation", 1}},
                   {"notes_mini", {"_4Candy/mini", "animation", 1}},
                   {"love_heart", {"_9Main/xin", "ani_idle", 1}},
                   {"show_note_star", {"_4Candy/bianqian", "animation", 1, false}}};
    // A due prize counts only if the state tells how many are collected. Otherwise the game would
    // go on claiming to have more after the prize was taken.
    game.hasMore = [](const Value& state) {
        bool isPrizeDue = state.has("catalog_collected") && LoveNotes::isPrizeDue(state);
        return isPrizeDue || PairsGameController::hasMagnifier(state);
    };
    return game;
}

} // namespace

ValentineDayMiniGameControl::ValentineDayMiniGameControl()
    : PairsGameController(withLoveNotes(describe(Games::kValentineDayMiniGame2025,
                                                 "valentine_day_mini_game_2025", "VALENTINE_DAY_2025")),
                          true)
{
    installScreens([this](const Value& data) { return std::make_shared<LoveNotesBoard>(*this, data); },
                   "Cards with a letter hold love notes. Collect them for three more prizes.");
    addDialog("ALBUM_DIALOG", [this](const Value& data) {
        auto album = std::make_shared<PairsAlbumDialog>(*this, data);
        album->bonusBadge().setVisible(getCardMul() > 1);
        loadCardMulNode(album->bonusBadge());
        return album;
    });
    addDialog("NEW_ALBUM_DIALOG", [this](const Value&) {
        std::string text = "New notes to find!";
        // A factor of 1.5 gives (1.5 - 1) * 100, so the text says 50% higher. The first album,
        // with no raised factor, gets the short text.
        if (getCardMul() > 1)
            text += format(" This album's prizes are %.0f%% higher than the first one's.",
                           (getCardMul() - 1) * 100);
        return std::make_shared<GameNoticeDialog>(
            *this,
            GameNoticeDialog::Notice{"A NEW ALBUM!", getPicturePath("hero.png"), text, {"PLAY", "play"}});
    });
}

void ValentineDayMiniGameControl::reset()
{
    PairsGameController::reset();
    // Both held values go with the old state, and the next getter call reads them from the new
    // one.
    clearCardCatalogRound();
    clearCardIndex();
}

void ValentineDayMiniGameControl::sendLoveSee() const
{
    Reports::getInstance().send("matching_loves_see_pop_up");
}

// --- Love notes ---

PairsGameController::Album ValentineDayMiniGameControl::getAlbum(bool)
{
    constexpr const char* kSpines[] = {"notes_mini", "notes_minor", "notes_mega"};
    Album album{
        "LOVE NOTES", getLoveNotesCatalog(), getNewLoveNotesCatalog(), {}, LoveNotes::isPrizeDue(state())};
    // `place` counts from 0 while the state's list counts from 1, hence the + 1. With two prizes
    // collected, places 0 and 1 are marked as such and place 2 is not. kSpines needs an entry for
    // each milestone.
    for (int place = 0; int pieces : LoveNotes::kMilestones) {
        album.milestones.push_back({pieces, state()["catalog_grand"][place + 1],
                                    place < state()["catalog_collected"].integer(), kSpines[place]});
        ++place;
    }
    return album;
}

void ValentineDayMiniGameControl::markAlbumSeen()
{
    // A state without a catalogue must not overwrite the counts already stored. The copy keeps the
    // stored table apart from the live state.
    if (getLoveNotesCatalog().isTable())
        libMM::setTableForKey(deviceKey("catalog"), getLoveNotesCatalog().deepCopy());
}

Value ValentineDayMiniGameControl::getCacheLoveNotesCatalog() const
{
    // Has to use the same key that markAlbumSeen writes.
    return seenCounts(deviceKey("catalog"), getLoveNotesCatalog(), LoveNotes::kCount);
}

std::vector<int> ValentineDayMiniGameControl::getNewLoveNotesCatalog() const
{
    Value counts = getLoveNotesCatalog(), seen = getCacheLoveNotesCatalog();
    std::vector<int> ids;
    // Ids run from 1 without gaps, as the first one lacking an entry ends the loop. A count of 3
    // against a seen 2 makes the note new; equal counts do not.
    for (int id = 1; counts[id]; ++id)
        if (counts[id].number() > seen[id].number()) ids.push_back(id);
    return ids;
}

bool ValentineDayMiniGameControl::isShowLoveHeart(bool is_pairs, bool pairs_success)
{
    // The second is the seed, so two misses within the same second get the same answer.
    return !is_pairs || pairs_success || Random(static_cast<uint64_t>(Clock::wall())).whole(1, 2) == 1;
}

// --- The cards' style ---

int64_t ValentineDayMiniGameControl::getGameCardCatalogRound() const
{
    // A missing or zero round counts as the first album, which also keeps the remainder in
    // getGameCardIndex from going negative.
    if (!catalog_round) catalog_round = std::max<int64_t>(1, state()["catalog_round"].integer());
    return *catalog_round;
}

int ValentineDayMiniGameControl::getGameCardIndex() const
{
    // Rounds 1, 2, 3, 4 give backs 1, 2, 3, 1. The round may itself be a held one, so clearing
    // only the index does not bring in a newer album.
    if (!cardIndex_) cardIndex_ = static_cast<int>((getGameCardCatalogRound() - 1) % 3) + 1;
    return *cardIndex_;
}

double ValentineDayMiniGameControl::getCardMul() const
{
    return CatalogRound::prizeFactor(getGameCardCatalogRound());
}
