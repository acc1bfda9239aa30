/*
 * Creates labels from a font name and swaps English labels for translated ones. emptyLabel()
 * decides between the system font, a font file and the fallback, and create() only adds the text.
 * localize() searches a small table by device language and text index, and puts a new label in the
 * old one's place.
 */
#include "src/UI/Labels/LabelMaker.h"

#include "engine/io/Files.h"
#include "platform/Device.h"
#include "src/Config/Config.h"

#include <algorithm>
#include <stdexcept>

namespace {

struct Translation {
    std::string_view language;
    int textIndex;
    std::string_view text;
    Vec2 pos; // added to the English label's position
};
const Translation kTranslations[] = {
    {"de", 1, "spin_german", {10, 0}},
    {"de", 2, "buy_german"},
};

std::shared_ptr<Label> emptyLabel(const std::string& font, float size)
{
    constexpr float kDefaultSize = 18;
    bool isBitmap = font.ends_with(".fnt");
    if (size == 0 && !isBitmap) size = kDefaultSize;
    // Tested before the file lookup, since "sys" is a keyword and not a path.
    if (font == "sys") return std::make_shared<Label>(LabelMaker::getSysFont(), size);
    // A bitmap font gets size 0 even when the caller asked for another size.
    if (Files::exists(font)) return std::make_shared<Label>(font, isBitmap ? 0 : size);
    if (Config::appDebugMode)
        throw std::runtime_error((isBitmap ? "[error]: not find fnt " : "[error]: not find ttf ") + font);
    return std::make_shared<Label>("Arial", 30.f);
}

} // namespace

std::shared_ptr<Label> LabelMaker::create(const std::string& font, std::string_view text, float size)
{
    auto label = emptyLabel(font, size);
    label->setText(text);
    return label;
}

std::string LabelMaker::getSysFont()
{
    const Device& device = Device::shared();
    if (device.isIOS()) return "Arial-BoldMT";
    if (device.isAmazon()) return "Arial";
    bool isDroid = device.isAndroid() || device.isAptoide() || device.isSamsung() || device.isSamsungCloud();
    return isDroid ? "Droid Serif" : "";
}

Label& LabelMaker::localize(Label& english, int textIndex)
{
    auto entry = std::ranges::find_if(kTranslations, [textIndex](const Translation& row) {
        return row.language == Device::shared().profile().language && row.textIndex == textIndex;
    });
    // A label without a parent is returned unchanged too, as there is nothing to add the new one
    // to.
    if (entry == std::end(kTranslations) || !english.parent()) return english;
    // Only font, size, z, name and position carry over. Anything else, such as colour or scale,
    // has to be set on the returned label.
    Label& label =
        english.parent()->add(std::make_shared<Label>(english.font(), english.fontSize()), english.z());
    label.setText(entry->text);
    label.setName(english.name());
    label.setPosition(english.position() + entry->pos);
    // Comes last, because the lines above still read from the English label, which its parent may
    // have kept alive. Callers should go on with the returned reference.
    english.removeFromParent();
    return label;
}
