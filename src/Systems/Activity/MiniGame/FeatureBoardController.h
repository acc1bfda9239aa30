#pragma once

#include "src/Systems/Activity/EActivities/EActivityRemindManager.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"

/// What an event with a reward theme says of it, beside what every mini-game says.
struct FeatureBoardDescriptor : MiniGameDescriptor {
    /// `events` and `popups` as for MiniGameDescriptor::featureBoard().
    FeatureBoardDescriptor(const GameFacts& facts, std::string activityName, std::string events,
                           const std::string& popups);

    int REWARD_THEME_ID = theme;
    std::string REWARD_EXTRA_DATA_KEY; // in the DataCenter: how the player comes back
    double remindThreshold = 25;       // the board's currency that is worth a reminder; 0: it never reminds
    bool hasLobbyTransition = true;    // plays when the player comes back from it
    bool leavesWithoutState = false;   // the reply to `collectCommand` need not tell the event's own
    bool comesBackToInbox = false;     // after free games of the inbox, while the event's mail has more
};

/// Base of the events whose boards win features: free games in a reward theme of the event's own. The trip
/// there and back is all done here. The board calls one of these, and shows what the state then says:
///
///     openOver("RESUME_FEATURE_DIALOG", {}, [this](const Value&) { settle(); });
///     game.requestCollectFeature({[] {}, [this] { settle(); }});
///
/// The first offers to play, and the higher bet; the second takes the player to the theme at once.
/// The player comes back to the board, or to the theme from which he left. A feature waits in the event's
/// state, and after the event's end in the inbox, until the server has paid it: whatever fails, it is offered
/// again.
class FeatureBoardController : public MiniGameController, public EActivityRemindManager::Event {
public:
    static constexpr const char* kBuyHighBet = "feature_high_bet"; // the check that follows the purchase

    explicit FeatureBoardController(FeatureBoardDescriptor descriptor);
    const FeatureBoardDescriptor& features() const { return features_; }

    // --- The feature that waits ---

    virtual int getFeatureState() const { return static_cast<int>(state()["feature_state"].integer()); }
    virtual double getFeatureBet() const { return state()["bet"].number(); }
    /// Null when the server does not tell how many.
    virtual Value getFeatureGames() const { return state()[features_.gamesField]; }
    virtual Value getFeatureRows() const { return state()["row"]; }
    bool checkResumeFeature() const override { return getFeatureState() != 0; }
    /// These events need not tell the bar's full mark.
    bool isFull(double tokens) const override
    {
        return state().has("token_count") && MiniGameController::isFull(tokens);
    }
    /// What the dialogs of the feature show of it; null for the event's hero.
    virtual std::shared_ptr<Node> createFeaturePicture() const { return nullptr; }
    /// 0 without a mail; 1 once it has been played.
    int getMailFeatureState() const;
    virtual bool checkIsActMailActive() const;
    Value getMailFeature() const override;

    // --- The trip ---

    /// `entered` is dropped when the player stays where he is, for whatever reason.
    virtual void requestCollectFeature(Once<> entered = {});
    /// The same for a feature in the inbox.
    void requestCollectMailFeature(Once<> entered = {});
    /// Fetches the theme if need be, behind a mark that the player may close, and enters it.
    void tryEnterActTheme(const Once<>& entered = {}, bool isFromMail = false);
    /// The feature is over: the theme lets the player go, to the board while the event runs, and else to the
    /// inbox.
    virtual void tryExitActTheme() { leaveActTheme(checkIsActActive()); }
    bool checkActRewardThemeDownloadEnd() const;
    /// `ready` says whether the theme can be entered. It always runs.
    void registerActRewardThemeDownloadEnd(Once<bool> ready) const;

    // --- The higher bet ---

    /// {item_id, price, benefits, bet}; null when none is offered.
    Value getHighBetOffer() const;
    /// What a screen that sells the item shows of it; null for the event's hero.
    virtual std::shared_ptr<Node> getPurchaseDialogIconView(int64_t) const { return createFeaturePicture(); }
    void buyHighBet();
    /// Follows the purchase: takes the player to the feature, and calls `next` once he is under way or stays.
    virtual bool checkBuyHighBet(const Value& purchaseData, const Value& collectStoreData,
                                 const Once<>& next);
    void checkBuyHighBetCallback() { std::exchange(purchaseCallback_, {})(); }

    // --- Reminders ---

    bool checkRemindPlay() const override;
    void openTipDialog() override;
    void openRemindDialog(const Value& data, Once<Value> callback) override;
    /// The sidebar's bubble for a player who has turned the switch on in a theme.
    void showSwitchTip();

protected:
    /// Stores a move's reply, and has a damaged state fetched anew. False without a state.
    bool storeMove(const Value& reply) const;
    /// The same, and pushes the reply without its states as this event.
    void receiveMove(const Value& reply, std::string_view event) const;
    void leaveActTheme(bool toBoard) const;
    /// The player has entered the theme from the inbox.
    bool isFromMail() const { return isFromMail_; }
    /// The event's row on the bet board.
    virtual std::shared_ptr<Node> createActSpecialTop(const Value& param);

private:
    void addFeatureDialogs();
    void judgeActSpecialTop(const Value& remoteSpawnConfig);
    void comeBack(const Once<>& next);
    void recoverToLobbyDialog();
    void showFakeToLobbyTrans() const;

    FeatureBoardDescriptor features_;
    Pending<> collect_;
    Once<> purchaseCallback_;
    bool isFromMail_ = false;
    bool owesSwitchTip_ = false; // it was turned on at a theme's entrance, before there was a sidebar
};
