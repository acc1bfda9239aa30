#include "src/Systems/ChargeBonus/BoosterAd.h"

#include "src/Systems/ChargeBonus/BoosterTime.h"
#include "src/UI/CreatorUITools.h"

BoosterAd::BoosterAd(const std::string& layout, std::string_view title, double endTs, const Value& slotSize)
{
    auto& layouts = CreatorUITools::getInstance();
    std::string path = "charge_bonus/ui/" + layout;
    if (!layouts.hasLayout(path)) return;
    Node& root = add(layouts.createUi(path)).need("root");
    Node &background = root.need("bg"), &words = root.need(title), &time = root.need("time_node");
    showBoosterTime(time.need<Label>("time_label"), endTs);

    Size size{static_cast<float>(slotSize["width"].number(background.width())),
              static_cast<float>(slotSize["height"].number(background.height()))};
    background.setSize({size.width - 16, size.height - 16}); // its corners lie below the frame
    root.need("frame").setSize(size);

    // The layout has the time below the title. In a wide slot they stand side by side, and larger.
    constexpr float kWide = 640, kLarger = 1.25f;
    if (size.width < kWide) return;
    words.setPosition(-116, 0);
    time.setPosition(216, 0);
    for (Node* part : {&words, &time}) part->setScale(part->scale().x * kLarger);
}
