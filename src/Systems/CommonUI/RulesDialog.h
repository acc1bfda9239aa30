#pragma once

#include "src/UI/Popup/CreatorNode.h"

/// Rules, as all features show them: pages of up to three sentences, each beside a picture. The dialog has
/// the layout "game_boards/ui/rules", and its popup also names the packages "game_boards" and
/// "activity_common".
class RulesPages {
public:
    struct Line {
        std::string picture; // a file, "#name" for a frame of a sheet, or a motif of the adverts: "trophy"
        std::string text;
    };
    struct Page {
        std::string title;
        std::vector<Line> lines;
    };

    /// In the colours of this event.
    RulesPages(Node& root, std::string_view activity, std::vector<Page> pages, int64_t first = 1);
    RulesPages(const RulesPages&) = delete;

private:
    void turnTo(int64_t page);

    Node& root_;
    std::vector<Page> pages_;
    int64_t page_ = 1;
};

/// The rules of a feature that is no event.
class RulesDialog : public CreatorNode {
public:
    explicit RulesDialog(std::vector<RulesPages::Page> pages, int64_t first = 1)
        : CreatorNode("game_boards/ui/rules"), pages_(root(), "", std::move(pages), first)
    {
    }

private:
    RulesPages pages_;
};
