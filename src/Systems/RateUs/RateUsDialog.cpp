/*
 * Leads the player through a rating on one or two pages of the same dialog. Choosing a star and
 * confirming leads to the store's page or to a feedback box, depending on the number of stars. The
 * answer gathers in the fields on the way and is sent from onClose, so the ways out of the dialog
 * just hide it.
 */
#include "engine/core/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/EditBox.h"
#include "src/Common/Links.h"
#include "src/Systems/RateUs/RateUsControl.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/InfoPages.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Asks for one to five stars. Who is happy is led to the store's page; the others may tell what is missing.
class RateUsDialog : public CreatorNode {
public:
    RateUsDialog() : CreatorNode("commontips/ui/rateusp1_new")
    {
        for (int star = 1; star <= kMost; ++star)
            onClick("root.node_star.btn_" + std::to_string(star), [this, star] { choose(star); });
        onClick("root.btn_confirm_able", [this] { confirm(); });
        onClick("root.btn_close", [this] { hide(); });
    }

protected:
    void playShow() override { root().component<Animation>()->play("open_ratep1"); }
    void onClose() override
    {
        // Closing the first page without confirming sends nothing. Leaving the second page with
        // "btn_later" still sends the stars, with empty feedback.
        if (isConfirmed_) RateUsControl::getInstance().sendRating(stars_, feedback_);
    }

private:
    static constexpr int kMost = 5, kHappy = 4;

    void choose(int stars)
    {
        stars_ = stars;
        for (int i = 1; i <= kMost; ++i) {
            auto& shown = root().need<Skeleton>("node_star.spine_" + std::to_string(i));
            shown.setVisible(i == stars);
            if (i == stars) shown.play("xx" + std::to_string(i), false);
        }
        root().need("sprt_confirm_disable").setVisible(false);
        root().need("btn_confirm_able").setVisible(true);
    }

    void confirm()
    {
        isConfirmed_ = true;
        // 4 and 5 stars go to the store's page, 1 to 3 to the feedback box.
        if (stars_ < kHappy) return askForFeedback();
        Links::openStorePage();
        hide();
    }

    void askForFeedback()
    {
        root().setVisible(false);
        // Added to node() and not to root(), which has just been hidden and would hide this page
        // too.
        auto& ui = node().add(CreatorUITools::getInstance().createUi("commontips/ui/rateusp2_new"));
        Node& page = ui.need("root");
        auto& box = page.need<EditBox>("label_input");
        auto& count = page.need<Label>("label_num");
        auto& main = page.need<Button>("btn_main");
        // The captured references name nodes of the page, not locals, so they hold after this
        // function returns.
        box.changed = [&] {
            // Counts characters, not bytes: "é" takes two bytes in UTF-8 but adds 1.
            size_t length = decodeUtf8(box.text()).size();
            count.setText(std::to_string(length) + "/500"); // as many as the layout allows
            main.setEnabled(length > 0);
        };
        // Sets the count and the button before the first edit.
        box.changed();
        main.onClick([this, &box] {
            feedback_ = box.text();
            hide();
        });
        page.need<Button>("btn_service").onClick(InfoPages::openHelp);
        for (const char* leave : {"btn_later", "btn_close"})
            page.need<Button>(leave).onClick([this] { hide(); });
    }

    int stars_ = 0;
    bool isConfirmed_ = false;
    std::string feedback_;
};

const Popup<RateUsDialog> rateUsPopup("rate_us", {"commontips"});

} // namespace
