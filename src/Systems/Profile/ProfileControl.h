#pragma once

#include "engine/core/Singles.h"
#include "rules/Profile/ProfileItems.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

class Sprite;

/// The player's name, and the avatars, frames, titles and backgrounds that the player owns and wears. Items
/// are won like any reward. A new one is shown by the popups "collect_avatar" {head_id}, "collect_frame"
/// {frame_id} and "profile_collect" {item_type, item_id}.
class ProfileControl : public Controller, public Single<ProfileControl> {
public:
    using Kind = ProfileItems::Kind;
    using Ids = std::vector<int64_t>;

    ProfileControl();
    void reset() override { biggestWin_ = 0; }

    void openProfile();
    /// Asks the server to change any of {nick_name, user_icon_id, user_frame_id, title_id, background_id}.
    /// What it accepts is taken into the player model and announced as PROFILE::EDIT_HEADER. `ended` is
    /// called with the reply, and dropped when the change was refused or lost.
    void sendUserInfo(const Value& changes, Once<> ended = {});

    int64_t getWorn(const Kind& kind) const;
    /// The free items, then those won.
    Ids getOwned(const Kind& kind) const;
    bool owns(const Kind& kind, int64_t id) const;
    bool checkIsHaveFrame(int64_t id) const { return owns(ProfileItems::kFrame, id); }
    bool isUnlockBackground(int64_t id) const { return owns(ProfileItems::kBackground, id); }
    /// The avatars and the frames that everybody has.
    Ids getHeadConfig() const;
    Ids getNormalFrameConfig() const;

    /// Items that the player lacks, and one way to get each of them.
    struct Ahead {
        std::string how;
        Ids ids;
    };
    std::vector<Ahead> getAhead(const Kind& kind) const;

    /// The backgrounds that the token store offers, owned or not.
    Ids getRedeemableBackgroundIds() const;
    /// False for what the player owns, and for a background that is not on sale. `type` is a kind's name.
    bool canRedeemProfileItem(std::string_view type, int64_t id) const;

    /// For an item that was paid for, whose reply may lack the list of all.
    void markProfileItemOwned(std::string_view type, int64_t id) const;

    /// Null for 0, an unknown title, and while the package "titles" is not on the device.
    static std::shared_ptr<Sprite> createTitleSprite(int64_t id);
    /// Null for an unknown name.
    static const Kind* kindNamed(std::string_view type);

    /// Fetches the largest win of a spin or a feature. `told` is called once getBiggestWin() has it.
    void getProfileWinRecord(Once<> told = {});
    double getBiggestWin() const { return biggestWin_; }

private:
    void takeProfile(const Value& reply);

    Pending<> update_, record_{Unanswered::AskAgain};
    double biggestWin_ = 0;
};
