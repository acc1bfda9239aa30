#pragma once

#include "src/UI/Popup/CreatorNode.h"

/// The plain message dialog: a title, some text and buttons, on a panel as high as they need.
///
///     std::make_shared<Dialog>("Your message was sent.")->show();
///
/// Its result is true when the player closed it, and null when it ended with its scene.
class Dialog : public CreatorNode {
public:
    struct Paragraph {
        std::string heading, text; // the heading may be empty
    };
    /// A button, which also closes the dialog.
    struct Choice {
        std::string name, caption;
        std::function<void()> chosen;
    };

    explicit Dialog(const std::string& message) : Dialog("NOTICE", {{"", message}}) {}
    /// Without choices the dialog has an OK button.
    Dialog(std::string_view title, const std::vector<Paragraph>& paragraphs,
           std::vector<Choice> choices = {});

protected:
    void onClose() override { setResult(true); }

private:
    void addText(const std::string& text, bool isHeading);
    void addButton(const Choice& choice, bool isMain);

    Node& content_;
    float height_ = 0; // of what has been added to the content
};
