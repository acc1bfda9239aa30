#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Ports/AdsWheel.h"
#include "src/Systems/Advantisement/AdReward.h"
#include "src/Systems/Advantisement/DoubleAdTagPlace.h"
#include "src/UI/BaseWheelExtend.h"

/// Offers the choice between collecting a dialog's coins and multiplying them for an advert. The wheel stops
/// on the server's multiplier; the host pays. It takes 400 x 540 points, from 100 above its origin downwards.
class AdWheelBtnNode : public Node {
public:
    /// It is hidden until showPopup().
    explicit AdWheelBtnNode(const Ports::Ads::WheelHost& host);

    void showPopup();

private:
    void watchAd();
    void haveLookedAd();
    void collectPlain();
    void sendCollect(bool is_ads);
    void enableButtons(bool enabled);

    void wheelSpin(const AdReward& reward);
    void playDoubleBuffReceive(const std::function<void()>& start);
    void onWheelStop();
    void tellHost();
    Label& labelOf(int sector) const;

    Ports::Ads::WheelHost host_;
    Node &root_, &wheel_;
    Button &hub_, &look_btn_, &collect_;
    DoubleAdTagPlace& tagPlace_;
    BaseWheelExtend* wheelObject_ = nullptr;
    double rate_ = 1; // the server's, with the booster's doubling
    int sector_ = 0;
    Prize stepPrize_;
};
