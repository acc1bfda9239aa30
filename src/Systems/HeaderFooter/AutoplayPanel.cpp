/*
 * Loads a panel of spin counts, closes it at a tap, and passes on the choice if one was made.
 */
#include "src/Systems/HeaderFooter/AutoplayPanel.h"

#include "engine/widgets/Button.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"

namespace {

// The index is the number in the button's name: btn_0 gives 10 spins, and btn_4 gives nullopt.
constexpr std::optional<int> kChoices[] = {10, 25, 50, 100, std::nullopt};

} // namespace

AutoplayPanel::AutoplayPanel(std::function<void(std::optional<int>)> chosen)
{
    setName("autoplay");
    CreatorUITools::getInstance().createUi("header_footer_v2/style3/ui/autoplay", *this);
    need<Button>("outside").onClick([this] { removeFromParent(); });
    for (size_t i = 0; i < std::size(kChoices); ++i)
        need<Button>("root.btn_" + std::to_string(i)).onClick([this, chosen, spins = kChoices[i]] {
            removeFromParent();
            chosen(spins);
        });
    ActionTools::scaleShow(need("root"), 0, 0.2);
}
