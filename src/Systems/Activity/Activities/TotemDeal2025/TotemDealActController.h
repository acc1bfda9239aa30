#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/CommonRewards/Prize.h"

/// The totem deal: the player buys it, and a wheel and a board of reels reveal what he gets. The server has
/// drawn that when the payment was verified; the screens only play it.
class TotemDealActController : public BaseActController, public Single<TotemDealActController> {
public:
    static constexpr const char* kName = "totem_deal_2025";
    static constexpr const char* kMainDialog = "Totem_Deal_2025_MainDialog";
    static constexpr const char* kRuleDialog = "Totem_Deal_2025_RuleDialog";
    static constexpr const char* kRespinStartDialog = "Totem_Deal_2025_RespinStartDialog";
    static constexpr const char* kRespinCollectDialog = "Totem_Deal_2025_RespinCollectDialog";

    TotemDealActController();
    void reset() override { hasResumed_ = false; }

    // --- State ---

    /// A copy of the event's state, or of its entry in the inbox once it can no longer be played.
    Value getActData() const;
    Value getMailData() const;
    bool checkHasResumeMailData() const { return !getMailData().empty(); }
    /// The main dialog has a bought reveal to show. While a new run is on, that of an earlier one is only in
    /// the inbox.
    bool hasReveal() const;
    /// The player has bought a reveal that he has not collected.
    bool checkCanPopupOnEnterLobby() const override;
    /// Until updateSystemEndTs(), once in each run of the event.
    bool isFirstEnter() const;
    void updateSystemEndTs() const;

    /// Without `choice`, the next bought reveal begins: it is in the state when `answered` is called. With 1,
    /// the reveal is paid, after the event's end from the inbox.
    void requestCollectActivity(std::optional<int> choice, Once<Prize> answered) const;

    // --- How far a reveal was played, kept on the device ---

    void saveFeatureData(const Value& feature) const;
    /// Null, and forgotten, unless the saved block has this `bonus_id`.
    Value getFeatureData(const Value& bonusId) const;

    // --- Screens ---

    void openDialog(const char* popupKey, const Value& data, Once<Value> callback) const;
    std::string getPicturePath(std::string_view name) const;
    /// Counts one showing of the main dialog, and returns how many there were today.
    int showMaindDialogRecord();
    /// What it returned last.
    int getShowMainDialogCnt() const { return showMainDialogCnt_; }

private:
    void clearCustomCacheData() override;
    void resumeInLobby();

    int showMainDialogCnt_ = 0;
    bool hasResumed_ = false; // the main dialog has opened by itself since the login
};
