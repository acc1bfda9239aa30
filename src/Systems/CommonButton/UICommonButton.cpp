/*
 * Builds a button from a coloured picture, a label and, if a run time is given, a bar that empties
 * and then presses the button itself. The picture is set first, because the label and the bar are
 * placed by the button's width and height. A tap and the end of the bar lead to the same click
 * handler, which stops the bar before it calls the given function.
 */
#include "src/Systems/CommonButton/UICommonButton.h"

#include "engine/Sprite.h"
#include "src/UI/ActionTools.h"

namespace {

const std::string kImages = "commonButtons/btn_images/";
constexpr float kScales[] = {1, 0.8f, 0.64f};

} // namespace

UICommonButton& UICommonButton::create(Node& parent, const Options& options)
{
    auto& button = parent.add(std::shared_ptr<UICommonButton>(new UICommonButton(options)));
    if (options.is_pop) ActionTools::scaleShow(button);
    return button;
}

UICommonButton::UICommonButton(const Options& options)
{
    std::string picture = kImages + "common_" + options.btn_color + ".png";
    setPictures(picture);
    setFeedback(Feedback::ZoomAndGrey);
    setPosition(options.btn_pos);
    // Sizes count from 1 and are clamped: 0 gives the full scale, 5 gives 0.64.
    setScale(kScales[std::clamp(options.btn_size, 1, 3) - 1]);
    if (options.isCommonSpine) ActionTools::addBtnFlash(*this, picture, kImages + "common_flash.png");

    label_ = &add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 42));
    label_->setOutline(Color::hex(0x1a1030), 3);
    label_->setPosition(width() / 2, height() * 0.53f); // the picture has its shadow below
    label_->shrinkToWidth(width() - 50);
    setString(options.label_str);

    onClick([this, touched = options.touchFunc] {
        if (bar_) bar_->stopAll(); // it would press the button a second time
        if (touched) touched();
    });
    // With a time of 0 or less there is no bar, which is why the click handler checks bar_.
    if (options.ProgressBarRunTime > 0) addBar(options.ProgressBarRunTime);
}

void UICommonButton::addBar(double seconds)
{
    auto& track = add(std::make_shared<Sprite>(kImages + "common_track.png"));
    track.setPosition(width() / 2, -14);
    bar_ = &track.add(std::make_shared<SpriteBar>(kImages + "common_bar.png"));
    bar_->setPosition(track.width() / 2, track.height() / 2);
    bar_->setPercentage(100);
    // Runs from 100 down to 0 in the given seconds; click() then takes the same path as a tap.
    bar_->progressTo(seconds, 0, [this] { click(); });
}
