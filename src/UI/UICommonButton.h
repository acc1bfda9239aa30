#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"

/// The game's large button with a caption, for the one thing to do on a screen:
///
///     UICommonButton::create(root.need("collect_node"), {"COLLECT", [this] { collect(); }});
class UICommonButton : public Button {
public:
    struct Options {
        std::string label_str;
        std::function<void()> touchFunc;
        double btn_size = 1;             // 1 large, 2 medium, 3 small; below 1, a share of the large one
        std::string btn_color = "green"; // "violet" or "blue" for others, "grey"
        Vec2 btn_pos;
        bool is_pop = false;           // pops in
        bool isCommonSpine = true;     // a light runs over it now and then
        double ProgressBarRunTime = 0; // presses itself after so many seconds, which a bar counts down
    };

    static UICommonButton& create(Node& parent, const Options& options);
    explicit UICommonButton(const Options& options);

    Label& caption() const { return *label_; }
    void setCaption(std::string_view caption) { label_->setText(caption); }
    /// The bar that counts down; null without one.
    SpriteBar* ProgressBar() const { return bar_; }

private:
    void addBar(double seconds);

    Label* label_ = nullptr;
    SpriteBar* bar_ = nullptr;
};
