#pragma once

#include "platform/sdk/SdkSimulator.h"

/// What an advert network reports of a rewarded video.
enum class RewardVideoAdEvent { AD_CLOSED = 1, AD_FAILED, AD_NOT_READY };

/// Stands in for the advert networks, and shows a placeholder in place of a video.
///
/// - `isVideoReady` says whether a video can start.
/// - `showVideoAds` {plugin, placement} answers with {ret, isRewarded, impression, realEvent}.
/// - `isVideoShowing` says whether a video covers the game.
class AdvertSimulator : public SdkSimulator {
public:
    enum class Outcome {
        Succeed,
        Fail,
        Cancel, // closed before the reward
        Silent, // the video is gone, and the game is not told
        Late,   // watched to the end, and the game is told ten seconds after it has gone
        None    // no video is there
    };
    using Ended = std::function<void(Outcome)>;

    void call(const std::string& operation, const Value& arguments = {}, Answer answer = {}) override;
    Value ask(const std::string& operation, const Value& arguments = {}) override;

    /// The next video of this device is not shown, and ends so.
    static void setNextOutcome(Outcome outcome);
    /// Puts the placeholder on the screen. Without it, videos fail.
    static inline std::function<void(Ended)> show;

private:
    bool isShowing_ = false;
};
