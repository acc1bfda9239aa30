/*
 * Shows the running theme's pay pages inside a shared frame. On construction the theme's layout is
 * placed in the frame, the placeholders in its labels are replaced by figures, and the first page
 * is shown. The buttons then only turn pages, so the figures stay those of the bet at opening.
 */
#include "src/Systems/HeaderFooter/PaytableDialog.h"

#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"

#include <cmath>

namespace {

/// The frame's one clip opens it, rests, and closes it.
constexpr double kPaytableOpened = 0.367, kPaytableCloses = 0.667, kPaytableClosed = 1.033;

std::string getPayTableUI()
{
    return SlotDataManager::getInstance().getThemeResourcePath() + "ui/paytable";
}

Value payFigures()
{
    return SlotDataManager::getInstance().getEnterThemeData()["paytable"];
}

// Paths below bets are multiplied by the bet and rounded: 2.5 at a bet of 200 gives 500. Others,
// such as a number of games, stay as sent, and "bet" is answered without looking into the table.
std::string payFigure(const std::string& path)
{
    double bet = SlotDataManager::getInstance().getCurBet();
    double figure = path == "bet" ? bet : payFigures().at(path).number();
    if (path.starts_with("bets.")) figure = std::round(figure * bet);
    return FONTS::formatByCount(figure, 15);
}

void fillPayFigures(Node& node)
{
    for (const auto& child : node.children()) fillPayFigures(*child);
    auto* label = dynamic_cast<Label*>(&node);
    if (!label) return;
    std::string text;
    // Each piece after the first begins with a path. "Win {bets.a} coins" splits into "Win " and
    // "bets.a} coins", where the part before the brace becomes the figure and the rest is kept. A
    // text without braces stays one unchanged piece.
    for (const std::string& piece : split(label->text(), '{')) {
        size_t end = piece.find('}');
        text += end == std::string::npos ? piece : payFigure(piece.substr(0, end)) + piece.substr(end + 1);
    }
    label->setText(text);
}

const Popup<PaytableDialog> paytablePopup(PaytableDialog::kKey, {"common_theme"},
                                          [](const Value&) -> std::shared_ptr<CreatorNode> {
                                              // Null means there is no dialog to show for this
                                              // theme.
                                              if (!PaytableDialog::isAvailable()) return nullptr;
                                              return std::make_shared<PaytableDialog>();
                                          });

} // namespace

bool PaytableDialog::isAvailable()
{
    return payFigures().isTable() && CreatorUITools::getInstance().hasLayout(getPayTableUI());
}

PaytableDialog::PaytableDialog() : CreatorNode("common_theme/paytable/ui/paytable_v", kKey)
{
    // Order -1 puts the sheet behind the frame's own parts. Its name is needed by turn, which
    // finds the page number through it.
    Node& sheet = root().add(CreatorUITools::getInstance().createUi(getPayTableUI()), -1);
    sheet.setName("sheet");
    pages_ = &sheet.need("root.pages");
    fillPayFigures(*pages_);
    node().need("bg_black").setScale(3); // also covers a screen that is larger than the shrunk dialog
    onClick("root.btn_root.node_left.btn_left", [this] { turn(-1); });
    onClick("root.btn_root.node_right.btn_right", [this] { turn(1); });
    onClick("root.btn_root.node_back.btn_back", [this] { hide(); });
    // Turning by 0 shows page one, hides the others and writes the number. It needs pages_ to be
    // set.
    turn(0);
}

/// The first page follows the last.
void PaytableDialog::turn(int pages)
{
    int count = static_cast<int>(pages_->children().size());
    // Adding the count keeps the sum from going negative: of 5 pages, 0 - 1 + 5 gives 4, and 4 + 1
    // + 5 gives 10, which wraps to 0. There must be at least one page, or this divides by zero.
    page_ = (page_ + pages + count) % count;
    Node& page = *pages_->children()[static_cast<size_t>(page_)];
    // The page is picked by name, so pages need distinct names.
    ActionTools::showOnlyChild(*pages_, page.name());
    ActionTools::graduallyShow(page, 0, 0.15);
    root().need<Label>("sheet.root.page_number").setText(format("%d / %d", page_ + 1, count));
}

void PaytableDialog::playShow()
{
    showMask(false); // the frame has a backdrop of its own
    node().component<Animation>()->play("paytable", 0, kPaytableOpened);
}

double PaytableDialog::playHide()
{
    node().component<Animation>()->play("paytable", kPaytableCloses);
    // The length of the closing part, 1.033 - 0.667 = 0.366 seconds.
    return kPaytableClosed - kPaytableCloses;
}
