#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearState.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The wish hotel: a door on each of twenty floors hides the lift, and the others coins, wishes or a door
/// game. Wishes pay for the pulls of a lottery, whose candies fill a catalogue.
class NewYearController : public NewYearState, public Single<NewYearController> {
public:
    NewYearController();

    /// An unfinished door game opens in place of the board.
    void openMainDialog(const Value& data = {}, Once<Value> callback = {}) override;

    double wonWishes = 0; // by the latest move, once the counter takes them in
    Reward wonBesides() const override { return {RewardKind::GameItem, wonWishes, "wish"}; }

    // --- Commands. Each reply is also pushed as an event of the game's group ---

    void sendChooseDoor(const Value& fields, Once<Prize> answered)
    {
        door_.send(fields, std::move(answered));
    }
    void sendPlayDetective(const Value& fields, Once<Prize> answered)
    {
        detective_.send(fields, std::move(answered));
    }
    void sendPlayFirework(const Value& fields, Once<Prize> answered)
    {
        firework_.send(fields, std::move(answered));
    }
    void sendWishHotelPull(Once<Prize> answered) { pull_.send({}, std::move(answered)); }
    /// `made` runs once the server has agreed, and is dropped otherwise.
    void sendSelectWish(const Value& fields, Once<> made);

    /// Null for an unknown name.
    Skeleton* createSpine(std::string_view name, Node& node, Vec2 pos = {}) const;
    /// "firework_bgm", "lottery_bgm", or any other name for the hotel's own music. It plays until it is given
    /// back.
    void playMusic(const std::string& name);
    void recoverLastMusic(const std::string& name);
    void playSound(std::string_view name) const { BaseActController::playMusic(name); }

private:
    struct MusicMarker : Object {};

    void installScreens();
    /// Of the `replaced` fields, those that the reply's block lacks are removed.
    void onReply(const Value& reply, const char* event, std::initializer_list<const char*> replaced = {});
    void onSendSelectWish(const Value& reply);

    Claim door_{*this, "wish_hotel_choose_door",
                [this](const Value& reply) { onReply(reply, "CHOOSE_DOOR", {"door"}); }};
    Claim detective_{*this, "wish_hotel_play_detective", [this](const Value& reply) {
                         onReply(reply, "PLAY_DETECTIVE", {"box", "ans"});
                     }};
    Claim firework_{*this, "wish_hotel_play_firework",
                    [this](const Value& reply) { onReply(reply, "PLAY_FIREWORK"); }};
    Claim pull_{*this, "wish_hotel_pull",
                [this](const Value& reply) { onReply(reply, "WISH_HOTEL_PULL", {"wish"}); }};
    Pending<> wish_;
    std::map<std::string, MusicMarker> musicMarkers_;
};
