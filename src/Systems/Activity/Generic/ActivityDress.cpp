/*
 * Paints an activity's dialogs from shared pictures, tinted in the colours of its look, with its
 * motifs and title on top. Positions count from the parent's origin, which is the middle of the
 * backdrop, and later pictures lie over earlier ones. The two functions at the end combine these
 * pieces for whole dialogs of fixed size.
 */
#include "src/Systems/Activity/Generic/ActivityDress.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <bit>

namespace {

constexpr float kTitleLetters = 64, kTitleLineHeight = 62;

/// Adds a picture that is stretched over `place`, cut to what lies in `box`. Unlike a clipping node, the cut
/// costs nothing per frame.
Sprite& addCutPicture(Node& parent, const std::string& name, Rect place, Rect box)
{
    Frame frame = Sheets::picture("activity_common/nopack/" + name + ".png");
    float left = std::max(place.x, box.x), bottom = std::max(place.y, box.y);
    // `place` and `box` must overlap, or the size turns negative.
    Rect shown{left, bottom, std::min(place.right(), box.right()) - left,
               std::min(place.top(), box.top()) - bottom};
    // Picture pixels per unit of `place`. A picture 620 wide over a place from -815 to 425 gives
    // 0.5. In a box from -321 to 321, the cut starts at pixel 247 and is 321 wide.
    float across = frame.size.width / place.width, down = frame.size.height / place.height;
    // The picture's rows count from its top and the scene's y from below, hence the distance
    // between the upper edges. The rect starts at the picture's own corner, so the picture must
    // not be part of a sheet.
    frame.rect = {(shown.x - place.x) * across, (place.top() - shown.top()) * down, shown.width * across,
                  shown.height * down};
    frame.size = {frame.rect.width, frame.rect.height};
    auto& sprite = parent.add(std::make_shared<Sprite>());
    sprite.setFrame(std::move(frame));
    sprite.setSize({shown.width, shown.height});
    sprite.setPosition(shown.center());
    return sprite;
}

Rect squareAround(Vec2 center, float radius)
{
    return {center.x - radius, center.y - radius, 2 * radius, 2 * radius};
}

Sprite& addMotifPicture(Node& parent, const std::string& motif, Vec2 center, float size)
{
    auto& sprite = parent.add(std::make_shared<Sprite>(ActivityLook::pictureOf(motif)));
    sprite.setSize({size, size});
    sprite.setPosition(center);
    return sprite;
}

float scaleThatFits(const Label& label, Size box)
{
    // Text is shrunk but never enlarged: 680 by 124 in a box of 510 by 160 gives 0.75.
    return std::min({1.f, box.width / label.textSize().width, box.height / label.textSize().height});
}

/// The text with line breaks where they give the largest letters. The label is used to measure.
std::string brokenToFit(Label& label, const std::string& text, Size box)
{
    std::vector<std::string> words = split(text, ' ');
    std::string best = text;
    float bestScale = 0;
    // Each bit of `breaks` stands for one of the first gaps between words.
    for (unsigned breaks = 0; breaks < 1u << std::min<size_t>(words.size() - 1, 6); ++breaks) {
        // At most two breaks, so three lines. With seven or more words, this leaves 22 of the 64
        // patterns to measure.
        if (std::popcount(breaks) > 2) continue;
        std::string broken = words[0];
        for (size_t i = 1; i < words.size(); ++i)
            broken += (i <= 6 && breaks >> (i - 1) & 1 ? "\n" : " ") + words[i];
        label.setText(broken);
        // On a tie the earlier pattern stays. The one without breaks comes first, so a title that
        // fits on one line at full size is not broken.
        if (float scale = scaleThatFits(label, box); scale > bestScale) {
            bestScale = scale;
            best = broken;
        }
    }
    return best;
}

} // namespace

void ActivityDress::addBackdrop(Node& parent, const ActivityLook& look, Size size, Vec2 lightAt,
                                float lightRadius)
{
    Rect box{-size.width / 2, -size.height / 2, size.width, size.height};
    addCutPicture(parent, "ground", box, box).setColor(look.ground);
    Sprite& glow = addCutPicture(parent, "glow", squareAround(lightAt, lightRadius), box);
    glow.setColor(look.light);
    glow.setOpacity(190);
    Sprite& rays = addCutPicture(parent, "rays", squareAround(lightAt, lightRadius * 1.3f), box);
    rays.setColor(look.light);
    rays.setOpacity(95);
    rays.setBlend(Canvas::Blend::Add);
    // The square is as wide as the longer side, so it covers the whole box: for 612 by 832 it
    // measures 832 and loses its sides.
    addCutPicture(parent, "sparkles", squareAround({}, std::max({size.width, size.height, 480.f}) / 2), box);
}

void ActivityDress::addMotifs(Node& parent, const ActivityLook& look, Vec2 center, float size)
{
    // Swells by a twentieth and back in 2.6 seconds. The second motif is a sibling and not a
    // child, so it keeps still.
    addMotifPicture(parent, look.motif, center, size)
        .run(forever(
            sequence(eased(ease::sineInOut, scaleTo(1.3, 1.05f)), eased(ease::sineInOut, scaleTo(1.3, 1)))));
    // Offset and size follow the first motif: at 290, it sits 92.8 to the left and 63.8 lower, and
    // is 133.4 large.
    Node& second =
        addMotifPicture(parent, look.secondMotif, center + Vec2{-0.32f, -0.22f} * size, size * 0.46f);
    second.setName("second_motif");
    second.setRotation(-10);
}

void ActivityDress::addHead(Node& parent, const ActivityLook& look, float y, float right)
{
    constexpr float kLeft = -133; // where the motif ends
    addMotifs(parent, look, {-226, y}, 160);
    // The title gets the space between the motif and `right`: for 307 it is 440 wide around 87.
    addTitle(parent, look, {(kLeft + right) / 2, y + 26}, {right - kLeft, 124});
}

void ActivityDress::addTitle(Node& parent, const ActivityLook& look, Vec2 center, Size box)
{
    auto& label = parent.add(std::make_shared<Label>("activity_common/fonts/title.fnt", kTitleLetters));
    label.setName("title");
    // Font and line height have to be set before the text is measured for its breaks.
    label.setLineHeight(kTitleLineHeight);
    label.setAlign(HAlign::Center, VAlign::Center);
    // Measuring leaves the last tried pattern in the label, so the best one is set again before
    // the scale is taken.
    label.setText(brokenToFit(label, toUpper(look.title), box));
    label.setScale(scaleThatFits(label, box));
    label.setPosition(center);
}

void dressActivityDialog(Node& root, const ActivityLook& look)
{
    Node& dress = root.need("dress");
    // Allows a second call on the same root, for instance with another look.
    dress.removeAllChildren();
    Vec2 motifAt{0, 62};
    ActivityDress::addBackdrop(dress, look, {612, 832}, motifAt, 480);
    ActivityDress::addMotifs(dress, look, motifAt, 290);
    ActivityDress::addTitle(dress, look, {0, 304}, {510, 160});
    root.need<Label>("line_label").setText(look.line);
}

void dressOfferDialog(Node& root, const ActivityLook& look)
{
    // Adds to what is there, so it is meant for a root that has not been dressed yet.
    Node& dress = root.need("dress");
    ActivityDress::addBackdrop(dress, look, {652, 1092}, {0, 200}, 620);
    ActivityDress::addHead(dress, look, 424);
}
