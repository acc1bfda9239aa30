/*
 * Lays out and animates a counter of the form "7 of 10", with two captions that replace each
 * other. updateImageAndFontByFgType() sets the looks and the starting or final layout,
 * refershFreeLabelsCount() the numbers, and fitLabels() their scale. Fitting comes last, because a
 * change of font resets the scale and the width depends on font and text. An animated entry
 * expects the layout made with `prepare`, since its steps lead from there to the final one.
 */
#include "src/Themes/GrimvaleScenery/FreeSpinCounter.h"

namespace grimvale {

namespace {

constexpr float kIn = 15, kOut = -1000, kNumberPlace = 86, kWidest = 120;

struct Digits {
    float scale, y;
};
// Scale and height of the digits for types 1 to 5, whose fonts differ.
constexpr Digits kDigits[] = {{0.79f, 0}, {0.9f, 1}, {0.94f, 4}, {0.94f, 4}, {0.88f, 1}};

Digits digitsOf(int fg_type)
{
    bool isKnown = fg_type >= 1 && fg_type <= 5;
    return isKnown ? kDigits[fg_type - 1] : Digits{0.9f, 2};
}

void shrink(Label& label, float largest)
{
    float width = label.textSize().width;
    // A text 150 wide gets 120 / 150 = 0.8 where 0.9 is the largest, while one 100 wide stays at
    // 0.9. Empty text has no width to divide by and takes the largest scale.
    label.setScale(width > 0 ? std::min(largest, kWidest / width) : largest);
}

} // namespace

FreeSpinCounter::FreeSpinCounter(const SceneryHost& host)
    : SceneryPart(host), root_(host.part("free_count_node")), current_(root_.need("count_node.current")),
      total_(root_.need("count_node.total")), currentLabel_(current_.need<Label>("current")),
      totalLabel_(total_.need<Label>("total")), of_(root_.need("count_node.of")),
      text1_(root_.need<Sprite>("free_text_node.free_text1")),
      text2_(root_.need<Sprite>("free_text_node.free_text2"))
{
    for (Node* node : {&current_, &total_, &of_}) node->setVisible(true);
    for (Label* label : {&currentLabel_, &totalLabel_}) shrink(*label, 0.9f);
    root_.setVisible(false);
}

void FreeSpinCounter::updateImageAndFontByFgType(int fg_type, bool prepare)
{
    if (fg_type == 0) return;
    const std::pair<Sprite&, const char*> pictures[] = {
        {root_.need<Sprite>("bg"), "counter_img_bg"},
        {root_.need<Sprite>("icon"), "counter_img_icon"},
        {text1_, "counter_img_free_text1"},
        {text2_, "counter_img_free_text2"},
        {root_.need<Sprite>("count_node.base"), "counter_img_base"}};
    for (const auto& [picture, list] : pictures) host_.setFreePicture(picture, list, fg_type);
    Digits digits = digitsOf(fg_type);
    std::string font = host_.art().getFntFilePath("free_count_type" + std::to_string(fg_type));
    for (Label* label : {&currentLabel_, &totalLabel_}) {
        label->setFont(font);
        label->setPosition(label->x(), digits.y);
        label->setScale(digits.scale);
    }
    arrange(prepare);
}

// With `prepare` both numbers lie unseen in the middle, the total at scale 0, and the second
// caption shows. Without it they stand 86 to either side of the middle, and the first caption
// shows.
void FreeSpinCounter::arrange(bool prepare)
{
    int seen = prepare ? 0 : 255;
    current_.setPosition(prepare ? 0 : -kNumberPlace, current_.y());
    total_.setPosition(prepare ? 0 : kNumberPlace, total_.y());
    total_.setScale(prepare ? 0.f : 1.f);
    for (Node* node : {&current_, static_cast<Node*>(&totalLabel_), &of_, static_cast<Node*>(&text1_)})
        node->setOpacity(seen);
    text2_.setOpacity(255 - seen);
}

void FreeSpinCounter::refershFreeLabelsCount(int count, int total)
{
    // With 3 spins left of 10, the labels read 7 and 10.
    currentLabel_.setText(std::to_string(total - count));
    totalLabel_.setText(std::to_string(total));
}

void FreeSpinCounter::fitLabels(int total, int fg_type)
{
    // A total of three digits lowers the limit to 22 / 32 = 0.6875 for both labels, even while the
    // current number is still short.
    float largest = total > 99 ? 22 / 32.f : fg_type >= 1 && fg_type <= 5 ? digitsOf(fg_type).scale : 0.9f;
    for (Label* label : {&currentLabel_, &totalLabel_}) shrink(*label, largest);
}

void FreeSpinCounter::setFreeSceneShowState(bool animated)
{
    Vec2 place(kIn, root_.y());
    root_.setVisible(true);
    // Nothing slides apart here, so the final layout must already have been set without `prepare`.
    if (!animated) return root_.setPosition(place);
    root_.run(sequence(delay(1), moveTo(1, place), call([this] { playFreeCounterAnimation(); })));
}

void FreeSpinCounter::setFreeSceneHideState()
{
    Vec2 place(kOut, root_.y());
    root_.run(sequence(moveTo(1, place), hide())); // seen from a wide screen, it is not far enough
}

/// "7 free games won" turns into "free game 0 of 7".
void FreeSpinCounter::playFreeCounterAnimation()
{
    constexpr double kSlide = 0.5, kStart = 20 / 30.0, kText = 10 / 30.0;
    // The total grows for half a second and rests for 5/30, so it moves right at 20/30, the very
    // moment when the current number starts to the left.
    total_.run(sequence(scaleTo(kSlide, 1), delay(5 / 30.0), moveTo(kSlide, {kNumberPlace, total_.y()})));
    totalLabel_.run(fadeTo(kSlide, 255));
    current_.run(
        sequence(delay(kStart), together(fadeTo(0.2, 255), moveTo(kSlide, {-kNumberPlace, current_.y()}))));
    text1_.run(sequence(delay(kStart), fadeTo(kText, 255)));
    // The word between the numbers appears once both have reached their places, at about 1.17
    // seconds.
    of_.run(sequence(delay(kStart + kSlide), fadeTo(0.2, 255)));
    // The old caption goes last, from about 1.37 to 1.7 seconds, when the new one has long been
    // fully visible.
    text2_.run(sequence(delay(kStart + kSlide + 0.2), fadeTo(kText, 0)));
}

} // namespace grimvale
