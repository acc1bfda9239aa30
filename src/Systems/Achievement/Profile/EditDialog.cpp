/*
 * Lets the player put seals from a list sorted by category into the slots of a strip, and
 * describes the seal in the selected slot. The strip holds the unsaved choice, while seals_ holds
 * the current category from which the backpack's rows are built. Taps on either side change the
 * strip or the category and then call showSelection, which renews marks and description. Saving
 * sends a copy of the strip's contents, and the event that answers it decides whether the dialog
 * closes.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "engine/widgets/ListView.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Profile/EditNode.h"
#include "src/Systems/Achievement/Profile/FourDotsGroupNode.h"
#include "src/Systems/Achievement/Profile/Highlights.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/Popup/CreatorNode.h"

namespace {

/// The editor of the favourites: seals go from the backpack into the strip's selected slot. Nothing is stored
/// until the server has confirmed the save, which closes the editor.
class EditDialog : public CreatorNode {
public:
    // The strip has to exist before the first category is set, because each row built for the
    // backpack reads its marks from it.
    EditDialog()
        : CreatorNode("achievement_packs/profile_card/ui/edit_dialog"),
          backpack_(root().need<ListView>("Backpack_node.view_node")),
          strip_(root()
                     .need("favorite_node")
                     .add(std::make_shared<EditNode>(EditNode::Mode::Editor, achievements().getFavourites(),
                                                     achievements().getPrivateLevelData(),
                                                     [this](int slot) { onSlotTapped(slot); })))
    {
        for (AchievementCategory category : kAchievementCategories)
            onClick(format("root.sort_node.btn_%d", static_cast<int>(category)),
                    [this, category] { setCurrentCategory(category); });
        onClick("root.close_btn", [this] { hide(); });
        onClick("root.return_node.return_btn", [this] { hide(); }).setFeedback(Button::Feedback::ZoomAndGrey);
        onClick("root.save_node.save_btn", [this] {
            // The copy is stored before the request goes out, so that onSaved can compare with it
            // whenever the reply arrives.
            sent_ = strip_.getData();
            achievements().sendEditFavouriteAchievement(*sent_);
        }).setFeedback(Button::Feedback::ZoomAndGrey);
        EventCenter::registerObjectEvent(
            EVENTNAMES::ACHIEVEMENT::ON_EDIT_FAVOURITE_ACHIEVEMENT, [this](const Value&) { onSaved(); },
            *this);

        backpack_.setSpacing(4, 20, 10);
        backpack_.setBuildRate(3, 0);
        root().need("Backpack_node.slider_bg").component<CreatorScrollBar>()->setScrollView(backpack_);
        // Comes after the list's spacing and build rate, since it builds the first rows.
        // currentCategory_ is still empty here, so the call isn't skipped as a repetition.
        setCurrentCategory(AchievementCategory::Career);
        showSelection();
    }

private:
    static constexpr int kRowCells = FourDotsGroupNode::kCells;
    static AchievementController& achievements() { return AchievementController::getInstance(); }

    /// What was changed after the save button keeps the editor open, so that it can be saved too.
    void onSaved()
    {
        // If A was sent and the strip was changed to B before the reply, the two differ and the
        // dialog stays open; saving again sends B. Before the first save sent_ is empty and equals
        // nothing, so an event from elsewhere doesn't close it either.
        if (sent_ == strip_.getData()) hide();
    }

    void setCurrentCategory(AchievementCategory category)
    {
        constexpr int kFewestRows = 4;
        // Choosing the same tab again keeps the rows and their scroll position; onSlotTapped
        // relies on this when the seal is in the category already shown.
        if (category == currentCategory_) return;
        currentCategory_ = category;
        for (AchievementCategory tab : kAchievementCategories)
            root().need(format("sort_node.click_%d", static_cast<int>(tab))).setVisible(tab == category);
        // Must be replaced before the rows are set, as makeRow reads it. Four full rows of seals
        // make 4 + 1 = 5 rows, and an empty category still gets 4.
        seals_ = achievements().getFavoriteAchData(category);
        // The backpack always ends with an empty cell.
        int rows = std::max(kFewestRows, static_cast<int>(seals_.size()) / kRowCells + 1);
        backpack_.setRows(rows, FourDotsGroupNode::kHeight,
                          [this](int row, const std::shared_ptr<Node>&) { return makeRow(row); });
    }

    std::shared_ptr<Node> makeRow(int row)
    {
        // Rows count from 1. The start is limited to the end of the list, because subspan must not
        // begin beyond it: with no seals, row 4 starts at 0 and gets an empty span.
        size_t first = std::min<size_t>((row - 1) * kRowCells, seals_.size());
        auto node = std::make_shared<FourDotsGroupNode>(
            std::span(seals_).subspan(first), [this](FavouriteKey seal) { onBackpackBtnClicked(seal); });
        // A row built later, on scrolling, was not there for the last showSelection, so it fetches
        // its marks itself.
        node->updateMarks(strip_);
        return node;
    }

    /// A favourite leaves its slot; any other seal replaces that of the selected slot.
    void onBackpackBtnClicked(const FavouriteKey& seal)
    {
        // Slots count from 1, so 0 means that the seal isn't a favourite yet.
        if (int slot = strip_.slotOf(seal)) {
            strip_.setSeal(slot, {});
            // The emptied slot becomes the selected one, so the next seal tapped in the backpack
            // lands there.
            strip_.updateAchievementSelection(slot);
            strip_.scrollToBallInRight(slot, 0.5);
        } else {
            strip_.setSeal(strip_.getSelectedBallIndex(), seal);
        }
        showSelection();
    }

    void onSlotTapped(int slot)
    {
        if (const auto& seal = strip_.sealIn(slot)) {
            // The category comes first, since it loads the list that is searched next.
            setCurrentCategory(seal->id.category);
            auto found = std::ranges::find(seals_, *seal);
            // A favourite that its category doesn't list is still described, only without
            // scrolling. Otherwise index 0 leads to row 1, and index kRowCells to row 2.
            if (found != seals_.end())
                backpack_.scrollToRow(static_cast<int>(found - seals_.begin()) / kRowCells + 1);
        }
        showSelection();
    }

    void showSelection()
    {
        // Rows that aren't built yet fail the cast and are passed over.
        for (int row = 1; row <= backpack_.rowCount(); ++row)
            if (auto* node = dynamic_cast<FourDotsGroupNode*>(backpack_.cellAt(row)))
                node->updateMarks(strip_);
        // An empty slot passes no seal, which brings up the prompt instead of a description.
        setDescByAchKey(strip_.sealIn(strip_.getSelectedBallIndex()));
    }

    void setDescByAchKey(const std::optional<FavouriteKey>& seal)
    {
        bool isTheme = seal && seal->id.isTheme();
        Node& area = root().need("desc_node");
        area.need("normal_desc").setVisible(!isTheme);
        area.need("theme_desc").setVisible(isTheme);
        std::string text = seal ? Highlights::descriptionOf(*seal)
                                : "Complete the achievement mission and choose the icon\n"
                                  "you want to place in your favorite area!";
        // Each of the two layouts has its own label, and only that of the visible one is filled.
        auto& label = area.need<Label>(isTheme ? "theme_desc.desc" : "normal_desc");
        bool hasOwnBreaks = text.find('\n') != text.npos;
        // Text with its own line breaks, such as the prompt, gets no box width; other text gets
        // 420 next to a theme's icon and 520 without one.
        label.setBox({hasOwnBreaks ? 0.f : isTheme ? 420.f : 520.f, 0});
        label.shrinkToWidth(584);
        label.setText(text);
        if (isTheme) showThemeIcon(area.need<Sprite>("theme_desc.icon"), seal->id.index);
    }

    static void showThemeIcon(Sprite& icon, int theme_id)
    {
        constexpr float kIconHeight = 84;
        std::string file = format("theme_icon/theme%d/icon.png", theme_id);
        // A theme without an icon file hides the sprite, so that the icon of the theme shown
        // before doesn't remain.
        icon.setVisible(Files::exists(file));
        if (!icon.isVisible()) return;
        icon.setPicture(file);
        // Needs the new picture's height, so the picture is set first. Up to a height of 210 the
        // factor is 0.4; a picture 280 high gets 84 / 280 = 0.3.
        icon.setScale(std::min(0.4f, kIconHeight / icon.height()));
    }

    ListView& backpack_;
    EditNode& strip_;
    // The contents last sent, empty until the first save.
    std::optional<EditNode::Favourites> sent_;
    // Empty only until the constructor chooses the first category.
    std::optional<AchievementCategory> currentCategory_;
    std::vector<FavouriteKey> seals_; // of that category
};

const AchievementPopup<EditDialog> favouritesEditorPopup("achievement_edit_dialog");

} // namespace
