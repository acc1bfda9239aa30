/*
 * Builds a button out of a coloured picture, a caption and, on request, a bar that runs down and
 * then clicks the button. The constructor puts the parts together from the options; create() adds
 * the result to its parent before letting it pop in. A tap and the end of the bar both arrive at
 * the same click handler, which stops the bar before it calls the owner's function.
 */
#include "src/UI/UICommonButton.h"

#include "engine/draw/Sprite.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/HandsFree.h"

namespace {

const std::string kImages = "commonButtons/btn_images/";

// Sizes 2 and 3 are steps of 0.8, the latter being 0.8 * 0.8; other values are the scale itself,
// so 1 stays 1 and 0.5 gives half.
float scaleOf(double size)
{
    if (size == 2) return 0.8f;
    return size == 3 ? 0.64f : static_cast<float>(size);
}

} // namespace

UICommonButton& UICommonButton::create(Node& parent, const Options& options)
{
    auto& button = parent.add(std::make_shared<UICommonButton>(options));
    if (options.is_pop) ActionTools::scaleShow(button);
    return button;
}

UICommonButton::UICommonButton(const Options& options)
{
    setName("btn");
    std::string picture = kImages + "common_" + options.btn_color + ".png";
    setPictures(picture);
    setFeedback(Feedback::ZoomAndGrey);
    setPosition(options.btn_pos);
    setScale(scaleOf(options.btn_size));
    if (options.isCommonSpine) ActionTools::addBtnFlash(*this, picture, kImages + "common_flash.png");

    label_ = &add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 42));
    label_->setName("label");
    label_->setOutline(Color::hex(0x1a1030), 3);
    label_->setPosition(width() / 2, height() * 0.53f); // the picture has its shadow below
    label_->shrinkToWidth(width() - 50);
    setCaption(options.label_str);

    // The function is copied into the handler, since `options` belongs to the caller and may be
    // gone by the time of a click.
    onClick([this, touched = options.touchFunc] {
        if (bar_) bar_->stopAll(); // it would press the button a second time
        if (touched) touched();
    });
    // With zero or less no bar is made and `bar_` stays null, which the click handler allows for.
    if (options.ProgressBarRunTime > 0) addBar(options.ProgressBarRunTime);
}

void UICommonButton::addBar(double seconds)
{
    auto& track = add(std::make_shared<Sprite>(kImages + "common_track.png"));
    track.setPosition(width() / 2, -14);
    bar_ = &track.add(std::make_shared<SpriteBar>(kImages + "common_bar.png"));
    bar_->setPosition(track.width() / 2, track.height() / 2);
    bar_->setPercentage(100);
    // Its window is known once the bar is on the screen.
    bar_->run(call(
        [this, seconds] { bar_->progressTo(HandsFree::patience(*this, seconds), 0, [this] { click(); }); }));
}
