#pragma once

#include "src/Systems/Activity/ActivityController.h"
#include "src/UI/Popup/PopupController.h"

#include <array>
#include <map>
#include <optional>

/// What differs between events whose controllers are otherwise alike.
struct ActivityBaseConfig {
    std::string name; // in the registry
    /// Popup keys. One that no Popup line registers opens the "ActivityDialog" of the activity's package.
    std::string PROMO_DIALOG = name + "_popup", MAIN_DIALOG = name;
    /// Where a dialog opens for the `style` 1, 2 and 3 of its data, and without a style.
    std::array<OpenStyle, 3> styles = {OpenStyle::AtOnce, OpenStyle::Tail, OpenStyle::Front};
    int defaultStyle = 2;
    /// Classes of the activity's package.
    std::string LOBBY_ADV = "LobbyAd", SIDER_BAR = "SidebarItem", MAIL_ITEM = "MailItem";
    std::map<std::string, std::string, std::less<>> SpinePath = {};

    std::string guideType = "default";
    int guideMaxStep = 0;
    /// Guide steps that count as done together with another.
    std::multimap<int, int> linkedGuideSteps = {};
    /// The account's key of the event's switch (SwitchButtonComponent); empty for an event without one.
    std::string switchCacheTag = {};
    /// The account's key for the end of the latest run that it has seen; empty for "c_activity_<id>_end_ts".
    std::string ACT_OVER_TIME_KEY = {};
};

/// Base of the events' controllers: state, dialogs, advert, guide and switch.
///
///     RaffleControl::RaffleControl() : BaseActController({.name = "raffle", .guideType = "rf", .guideMaxStep
///     = 3})
class BaseActController : public ActivityController {
public:
    explicit BaseActController(ActivityBaseConfig config);

    const ActivityBaseConfig& config() const { return config_; }

    // --- State ---

    /// A copy: changing it changes nothing.
    Value getActData() const;
    /// As if a reply had told this of the state.
    void mergeRemoteData(const Value& block) const;

    // --- Screens ---

    void openPromoDialog(const Value& data = {}, Once<Value> callback = {}) override;
    /// Also closes the events center.
    void openMainDialog(const Value& data = {}, Once<Value> callback = {}) override;
    std::shared_ptr<Node> createLobbyAd(const Value& data) override;
    /// The class SIDER_BAR, or else the generic icon.
    std::shared_ptr<Node> createSideBar() override;
    std::shared_ptr<Node> createSiderBar(const Value& data = {}, Once<> callback = {}) const;
    std::shared_ptr<Node> createMailItem(const Value& data = {}, Once<> callback = {}) const;
    /// Empty for an unknown name.
    std::string getSpinePath(std::string_view name) const;
    /// A sound of the activity's package.
    void playMusic(std::string_view name) const;

    /// The free games that an ended run has left in the inbox: {count, bet}, which a server may leave out.
    /// Nothing when none wait.
    virtual Value getMailFeature() const { return {}; }

    // --- Guide: its steps, counted from 1, are the bits of the state's `guide_once` ---

    /// Empty for a step that the guide does not have.
    std::optional<bool> getUserGuide(int step) const;
    /// The step counts as done once the server has answered.
    void setUserGuide(int step);
    int getUserGuideRemoteValue() const;
    /// Stores a number in one of the guide's slots on the server, for guides that are no set of steps.
    void requestRecordUserGuide(int value, int slot = 1) const;

    // --- Switch ---

    const std::string& getSwitchCacheTag() const { return config_.switchCacheTag; }
    /// While it is on, a spin costs a tenth more.
    bool isSwitchOn() const;

protected:
    /// Opens a popup where its data's `style` says; an unknown style opens nothing.
    void openStyled(const std::string& popupKey, const Value& data, Once<Value> callback) const;
    /// Empty for an unknown `style`.
    std::optional<OpenStyle> placementOf(const Value& data) const;
    void openAt(OpenStyle placement, const std::string& popupKey, const Value& data,
                Once<Value> callback) const;
    /// A new run of the event has begun: delete what the account remembers of the last one.
    virtual void clearCustomCacheData() {}

private:
    void clearUserCacheData();
    void onReceiveRecordUserGuide(const Value& reply);
    void offerSwitch();
    void turnSwitchOff() const;

    ActivityBaseConfig config_;
    int sentGuideSteps_ = 0; // in this run, by this login
};
