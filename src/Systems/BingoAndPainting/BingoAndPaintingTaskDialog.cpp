/*
 * Lists the tasks behind the tiles that are still covered, with the progress of each. showTasks()
 * fetches the list from the control and gives the list view a row count and makeRow() as its
 * builder, which reads tasks_ by row. The constructor fills the list before it looks for the row
 * to scroll to; later CHANGED events fill it again if something differs.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/ListView.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/BingoAndPainting/PaintingMissions.h"
#include "src/Systems/BingoAndPainting/PaintingProgress.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// What the covered tiles ask for. With a `cell` in its data, it begins with that tile.
class BingoAndPaintingTaskDialog : public CreatorNode {
public:
    using Control = BingoAndPaintingControl;

    explicit BingoAndPaintingTaskDialog(const Value& data)
        : CreatorNode(Control::getUiPath("tasks")), list_(root().need<ListView>("list"))
    {
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(BingoAndPaintingConfig::kName),
                                   {632, 1012}, {0, 300}, 420);
        list_.setSpacing(8, 8, 6);
        showTasks();
        // Without a cell this is 0 and the list stays at its top. A tile that is no longer listed
        // leads to the first entry with a higher index: with 7 and 9 listed, cell 8 scrolls to 9.
        // Rows count from 1, hence the + 1.
        int64_t first = data["cell"].integer();
        auto row = std::ranges::find_if(tasks_, [first](const auto& task) { return task.index >= first; });
        if (first > 0 && row != tasks_.end()) list_.scrollToRow(static_cast<int>(row - tasks_.begin()) + 1);
        EventCenter::registerObjectEvent(
            PaintingProgress::CHANGED, [this](const Value&) { showTasks(); }, *this);
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

private:
    void showTasks()
    {
        constexpr float kRowHeight = 130;
        auto tasks = Control::getInstance().getTaskViewPopData();
        // An unchanged list is left alone, so its rows are not rebuilt. isFilled_ lets the first
        // call through even when the list is empty; otherwise "all_done" would not be set, as two
        // empty lists are equal.
        if (isFilled_ && tasks == tasks_) return;
        isFilled_ = true;
        // Must happen before setRows(), whose callback reads tasks_.
        tasks_ = std::move(tasks);
        root().need("all_done").setVisible(tasks_.empty());
        list_.setRows(static_cast<int>(tasks_.size()), kRowHeight,
                      [this](int row, std::shared_ptr<Node>) { return makeRow(row); });
    }

    std::shared_ptr<Node> makeRow(int row) const
    {
        const Control::Task& task = tasks_[static_cast<size_t>(row - 1)];
        std::string deed = Control::getInstance().getData()["mission_info"][task.type]["deed"].text();
        auto cell = CreatorUITools::getInstance().createUi(Control::getUiPath("task"));
        cell->need<Sprite>("icon").setPicture(PaintingMissions::pictureOf(deed));
        cell->need<Label>("text").setText(PaintingMissions::textOf(deed, task.target));
        // Progress past the target is cut off, so 70 of 50 shows as 50 / 50.
        double current = std::min(task.current, task.target);
        cell->need<Label>("count").setText(FONTS::format(current, true) + " / " +
                                           FONTS::format(task.target, true));
        Node& mask = cell->need("mask");
        // The width in the layout stands for a full bar: 200 points at 30 of 50 become 120. This
        // relies on a newly created cell, since a reused one would be narrowed from its last
        // width.
        mask.setSize(
            {mask.width() * static_cast<float>(current / std::max(1.0, task.target)), mask.height()});
        return cell;
    }

    ListView& list_;
    std::vector<Control::Task> tasks_;
    bool isFilled_ = false;
};

const Popup<BingoAndPaintingTaskDialog> paintingTaskPopup(BingoAndPaintingConfig::kTasks,
                                                          {BingoAndPaintingConfig::kName, "activity_common",
                                                           "game_boards"});

} // namespace
