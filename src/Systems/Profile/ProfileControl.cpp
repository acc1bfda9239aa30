/*
 * Keeps the player's profile in step with the server and answers what the player owns, wears and
 * can still win. A change goes out through sendUserInfo(), and takeProfile() brings the accepted
 * state into both User and DataCenter before it announces EDIT_HEADER; reconnects and refreshed
 * blocks take the same path. Questions about owned and worn items read DataCenter each time, so no
 * second list has to be kept up to date here. Kinds are told apart by the address of the objects
 * in ProfileItems, so a copied Kind would match none of them.
 */
#include "src/Systems/Profile/ProfileControl.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "rules/BingoAndPainting/PaintingRules.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Profile.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/CommonUI/ProfilePicture.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

std::string userPath(const char* field)
{
    return std::string("user.") + field;
}

// Free items have the ids from 1 to kind.free, so a kind with 3 of them gives 1, 2, 3, and one
// with 0 gives an empty list.
ProfileControl::Ids freeIds(const ProfileItems::Kind& kind)
{
    ProfileControl::Ids ids;
    for (int id = 1; id <= kind.free; ++id) ids.push_back(id);
    return ids;
}

// Titles have no shelf in the store, so they give an empty result, and getAhead() leaves out the
// store for them.
std::optional<MarketItem::Type> storeShelfOf(const ProfileItems::Kind& kind)
{
    using enum MarketItem::Type;
    if (&kind == &ProfileItems::kAvatar) return Avatar;
    if (&kind == &ProfileItems::kFrame) return Frame;
    if (&kind == &ProfileItems::kBackground) return Background;
    return {};
}

ProfileControl::Ids idsInStore(MarketItem::Type shelf)
{
    ProfileControl::Ids ids;
    for (const MarketItem& item : AchievementController::getInstance().getMarketItems(shelf))
        ids.push_back(item.index);
    return ids;
}

ProfileControl::Ids titlesOf(AchievementCategory category)
{
    ProfileControl::Ids ids;
    for (const AchievementDefinition& definition : AchievementDefinitions::get().of(category))
        if (definition.title_id > 0) ids.push_back(definition.title_id);
    return ids;
}

ProfileControl::Ids paintedBackgrounds()
{
    ProfileControl::Ids ids;
    for (int i = 0; i < PaintingRules::kPictures; ++i) ids.push_back(PaintingRules::kFirstPicture + i);
    return ids;
}

/// Whether the player's profile has these changes already.
bool isWorn(const Value& changes)
{
    Value user = DataCenter::get("user");
    // A kind that the change does not mention counts as the same. The change names a kind by
    // `request`, the stored profile by `field`, so each side is read by its own key.
    auto isSame = [&](const ProfileItems::Kind* kind) {
        return !changes[kind->request].exists() || changes[kind->request] == user[kind->field];
    };
    return (!changes["nick_name"].exists() || changes["nick_name"] == user["nick_name"]) &&
           std::ranges::all_of(ProfileItems::kKinds, isSame);
}

} // namespace

const Feature<ProfileControl> profileFeature;
const KeptBlock avatars{"avatar_list"}, frames{"frame_list"}, scenes{"bg_list"}, titles{"title_list"};

ProfileControl::ProfileControl()
{
    // The reply to a change may have been lost.
    on("reconnect", &ProfileControl::takeProfile);
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value& blocks) { takeProfile(blocks); });
    onGranted("update_user_info", [this](const Value& reply) {
        // The model is updated first, so that a callback run by finish() already reads the new
        // profile.
        takeProfile(reply);
        update_.finish();
    });
    on("get_profile_win_record", [this](const Value& reply) {
        // A reply without the figure keeps the one known before.
        biggestWin_ = reply["biggest_win"].number(biggestWin_);
        record_.finish();
    });
    Ports::Profile::openProfile.provide(*this, &ProfileControl::openProfile);
    Ports::Profile::getProfileWinRecord.provide(*this, [this] { getProfileWinRecord(); });
}

void ProfileControl::openProfile()
{
    PopupController::getInstance().popupDialogDirectly("profile_main");
}

void ProfileControl::sendUserInfo(const Value& changes, Once<> ended)
{
    update_.take().cancel();
    // With no answer to go by, the profile itself decides. If a reconnect has meanwhile brought
    // the wanted name or item, the change did succeed and `ended` is called; otherwise it is
    // dropped.
    auto unanswered = [changes, ended] { isWorn(changes) ? ended() : ended.drop(); };
    update_.send("update_user_info", changes, {[ended] { ended(); }, unanswered});
}

void ProfileControl::takeProfile(const Value& reply)
{
    // A reply without nick_name is left alone. One that has it must bring the fields of all kinds
    // too, since each is written below without a check.
    if (!reply.has("nick_name")) return;
    User& user = User::getInstance();
    user.setUserName(reply["nick_name"].toText());
    user.setUserIcon(reply[ProfileItems::kAvatar.field]);
    user.setUserFrame(reply[ProfileItems::kFrame.field]);
    user.setUserTitle(reply[ProfileItems::kTitle.field]);
    DataCenter::set("user.nick_name", reply["nick_name"]);
    for (const Kind* kind : ProfileItems::kKinds) DataCenter::set(userPath(kind->field), reply[kind->field]);
    EventCenter::pushEvent(EVENTNAMES::PROFILE::EDIT_HEADER);
}

void ProfileControl::getProfileWinRecord(Once<> told)
{
    record_.send("get_profile_win_record", Value::table(), std::move(told));
}

// --- Items ---

int64_t ProfileControl::getWorn(const Kind& kind) const
{
    return DataCenter::get(userPath(kind.field)).integer(kind.first);
}

ProfileControl::Ids ProfileControl::getOwned(const Kind& kind) const
{
    Ids ids = freeIds(kind);
    Value won = DataCenter::get(userPath(kind.list));
    // Won ids within the free range are skipped, as freeIds() has them already: with 10 free
    // items, a list of 3 and 12 adds just 12.
    for (const Value& id : won.list())
        if (id.integer() > kind.free) ids.push_back(id.integer());
    return ids;
}

bool ProfileControl::owns(const Kind& kind, int64_t id) const
{
    return kind.isOwned(DataCenter::get(userPath(kind.list)), id);
}

std::vector<ProfileControl::Ahead> ProfileControl::getAhead(const Kind& kind) const
{
    std::vector<Ahead> ways;
    if (auto shelf = storeShelfOf(kind))
        ways.push_back(
            {"In the awards' token store, from level " + std::to_string(AchievementDefinitions::kUnlockLevel),
             idsInStore(*shelf)});
    if (&kind == &ProfileItems::kFrame)
        ways.push_back({"One in each album season, for finding new cards",
                        {std::begin(ProfileItems::kSeasonFrames), std::end(ProfileItems::kSeasonFrames)}});
    if (&kind == &ProfileItems::kTitle) {
        ways.push_back(
            {"For hidden achievements. Find out what they take!", titlesOf(AchievementCategory::Hidden)});
        ways.push_back({"For all achievements of a slot", titlesOf(AchievementCategory::Slots)});
    }
    if (&kind == &ProfileItems::kBackground)
        ways.push_back({"One each month, for the picture of Bingo & Painting", paintedBackgrounds()});

    // Each id stays under the first way that offers it, so the order of the ways above matters. A
    // frame found both in the store and among the season frames is listed under the store alone.
    // Owned items are dropped too, and a way left with no ids goes, so no heading stands over
    // nothing.
    Ids seen;
    for (Ahead& way : ways)
        std::erase_if(way.ids, [&](int64_t id) {
            if (owns(kind, id) || std::ranges::count(seen, id) > 0) return true;
            seen.push_back(id);
            return false;
        });
    std::erase_if(ways, [](const Ahead& way) { return way.ids.empty(); });
    return ways;
}

ProfileControl::Ids ProfileControl::getHeadConfig() const
{
    return freeIds(ProfileItems::kAvatar);
}

ProfileControl::Ids ProfileControl::getNormalFrameConfig() const
{
    return freeIds(ProfileItems::kFrame);
}

ProfileControl::Ids ProfileControl::getRedeemableBackgroundIds() const
{
    return idsInStore(MarketItem::Type::Background);
}

bool ProfileControl::canRedeemProfileItem(std::string_view type, int64_t id) const
{
    const Kind* kind = kindNamed(type);
    if (!kind || owns(*kind, id)) return false;
    return kind != &ProfileItems::kBackground || std::ranges::count(getRedeemableBackgroundIds(), id) > 0;
}

void ProfileControl::markProfileItemOwned(std::string_view type, int64_t id) const
{
    const Kind* kind = kindNamed(type);
    // An item already owned is not added again, so a repeated call leaves the list as it is.
    if (!kind || owns(*kind, id)) return;
    std::string list = userPath(kind->list);
    if (!DataCenter::get(list).isTable()) DataCenter::set(list, Value::table());
    DataCenter::get(list).add(id);
}

std::shared_ptr<Sprite> ProfileControl::createTitleSprite(int64_t id)
{
    std::string picture = profilePicture(ProfileItems::kTitle, id);
    return Files::exists(picture) ? std::make_shared<Sprite>(picture) : nullptr;
}

const ProfileControl::Kind* ProfileControl::kindNamed(std::string_view type)
{
    for (const Kind* kind : ProfileItems::kKinds)
        if (type == kind->name) return kind;
    return nullptr;
}
