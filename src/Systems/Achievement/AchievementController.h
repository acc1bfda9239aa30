#pragma once

#include "src/Systems/Achievement/AchievementAnnouncer.h"
#include "src/Systems/Achievement/AchievementEvents.h"
#include "src/Systems/Achievement/AchievementIcons.h"
#include "src/Systems/Achievement/AchievementModel.h"
#include "src/Systems/Achievement/AchievementPackages.h"
#include "src/Systems/CommonRewards/Claim.h"

/// All that the achievements' screens and other features talk to. This class has the requests and opens the
/// screens; each of its bases has one more job.
class AchievementController : public Controller,
                              public Single<AchievementController>,
                              public AchievementModel,
                              public AchievementAnnouncer,
                              public AchievementPackages,
                              public AchievementIcons {
public:
    AchievementController();
    void reset() override;

    /// Asks for fresh data, and then opens "achievement_main" with {ach_key}, the text of `at`. `callback`
    /// runs when the screen has closed, or could not open.
    void onEnterMain(std::optional<OpenKey> at = {}, const Once<>& callback = {});
    void openPersonalCenter(const Value& data = {}, const Once<>& callback = {},
                            OpenStyle place = OpenStyle::AtOnce);
    static void openFavouritesEditor();
    /// Shows the player's favourites, with a way to change them, around the origin of `place`, in 620 x 300,
    /// once achievements are open. It needs the package `profile_card`.
    void addProfileFavourites(Node& place) const;
    /// The main screen while it is open, else null.
    template <class Dialog = CreatorNode>
    std::shared_ptr<Dialog> getAchievementMainDialogRef() const
    {
        return std::dynamic_pointer_cast<Dialog>(PopupController::getInstance().getDialogByKey(kMainPopup));
    }

    // The callback of a request always runs, once. After a refusal, without a reply, and while another such
    // request waits, its prize `isRefused()`. Tokens, experience and lists are stored by then; coins and
    // chips are credited when the prize flies or is dropped.

    /// Collects one level or task. When the private level rises, `win` and `delta_ach_token` include its
    /// reward.
    void sendCollectAchievementPrize(const AchievementKey& key, Once<Prize> done);
    void sendCollectItem(const MarketItem& item, int count, Once<Prize> done);
    /// ON_EDIT_FAVOURITE_ACHIEVEMENT follows, or a banner says that it failed. Every call is sent.
    void sendEditFavouriteAchievement(const Favourites& favourites);
    /// Reports an achievement that only the client can observe.
    void sendUpdateSimpleAchievement(const std::string& key);

    /// The guide's latest step. A player of whom none is known needs no guide.
    int getAchievementGuide() const;
    /// Stores the step that the guide has reached, and tells the server.
    void setGuideFlag(int step);

    /// Asks for fresh data; ON_RED_POINT_UPDATE follows.
    void onEnterLobby();

private:
    static constexpr const char* kMainPopup = "achievement_main";
    static constexpr int kNoGuide = 99; // beyond the last step

    void providePorts();
    void onCheckOnCmdData(const Value& reply, const std::string& command);
    void onGetAchievementInfo(const Value& reply);
    void onEditFavouriteAchievement(const Value& reply);
    void tellPaid(const Value& reply, const char* event);
    void openAchievement(const Value& data, const Once<>& callback);

    Claim collect_{*this, "collect_achievement_prize"}, redeem_{*this, "redeem_achievement_market"};
    Pending<> opening_{Unanswered::AskAgain}, saving_;
};
