/*
 * Draws the player's profile card and lets the player change the name and the worn items on it.
 * The constructor fills the card from User and ProfileControl, and showTab() lists the owned items
 * of one kind, followed by those still to be won. A tap on an item or a finished edit of the name
 * goes through change() to the server. The worn marks do not move by that alone: ProfileControl
 * takes the reply into the player model and announces EDIT_HEADER, upon which the card draws the
 * player anew and reloads the list.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/EditBox.h"
#include "engine/widgets/ListView.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Profile.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/Systems/CommonUI/PrizesAhead.h"
#include "src/Systems/Profile/ProfileControl.h"
#include "src/Systems/Profile/ProfileItemView.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// The card behind the header's avatar: the player as others would see them, and a tab for each kind of item.
class ProfileCardDialog : public CreatorNode {
public:
    ProfileCardDialog()
        : CreatorNode("profile/ui/card"), name_(root().need<EditBox>("name_box")),
          list_(root().need<ListView>("chooser.list"))
    {
        root().need("head_node").add(std::make_shared<Avatar>(150)).followPlayer();
        root().need<Label>("level").setText(std::to_string(User::getInstance().getLevel()));
        name_.setManyLines(false);
        name_.setMostCharacters(ProfileItems::kLongestName);
        name_.ended = [this] { rename(); };
        onClick("root.edit_btn", [this] { name_.open(); });
        for (const auto* kind : ProfileItems::kKinds)
            onClick(std::string("root.chooser.tab_") + kind->name, [this, kind] { showTab(*kind); });
        arrangeFavourites(root().need("favourites_node"));
        showTab(ProfileItems::kAvatar);
        showPlayer();
        showRecord();
        EventCenter::registerObjectEvent(
            EVENTNAMES::PROFILE::EDIT_HEADER,
            [this](const Value&) {
                showPlayer();
                list_.reload();
            },
            *this);
        // The answer may come after the card is closed, so the callback holds a Handle and checks
        // it before it touches the dialog.
        profile().getProfileWinRecord([self = Handle<ProfileCardDialog>(*this)] {
            if (self) self->showRecord();
        });
    }

private:
    static ProfileControl& profile() { return ProfileControl::getInstance(); }

    /// `place` is the middle of a band of 620 x 300 for the favourite achievements. While it is empty, the
    /// items take its room.
    void arrangeFavourites(Node& place)
    {
        constexpr float kBandHeight = 300;
        AchievementController::getInstance().addProfileFavourites(place);
        if (!place.children().empty()) return;
        Node& chooser = root().need("chooser");
        // The chooser rises by 300 into the empty band. Its field and list grow by 300 and their
        // middles drop by 150, so within the chooser their upper edges stay and their lower edges
        // sink by 300, which leaves the lower edges where they were on the card.
        chooser.setPosition(0, chooser.y() + kBandHeight);
        for (Node* part : {&chooser.need("field"), static_cast<Node*>(&list_)}) {
            part->setSize({part->size().width, part->size().height + kBandHeight});
            part->setPosition(part->x(), part->y() - kBandHeight / 2);
        }
    }

    void showPlayer()
    {
        // An open box is left alone, so an update that arrives during typing does not wipe out the
        // text.
        if (!name_.isOpen()) name_.setText(User::getInstance().getUserName());
        auto show = [this](const char* place, const ProfileItems::Kind& kind, Size room) {
            root().need(place).removeAllChildren();
            root().need(place).add(std::make_shared<ProfileItemView>(kind, profile().getWorn(kind), room));
        };
        show("scene_node", ProfileItems::kBackground, {600, 286});
        show("title_node", ProfileItems::kTitle, {330, 76});
    }

    void showRecord()
    {
        root().need<Label>("biggest_win").setText(FONTS::formatCoinsByCount(profile().getBiggestWin(), 12));
    }

    void showTab(const ProfileItems::Kind& kind)
    {
        for (const auto* other : ProfileItems::kKinds)
            root().need(std::string("chooser.tab_") + other->name + ".on").setVisible(other == &kind);
        ProfileControl::Ids owned = profile().getOwned(kind);
        // The id 0 stands for wearing no title. It is offered only to players who own a title, as
        // others have nothing to take off.
        if (&kind == &ProfileItems::kTitle && !owned.empty()) owned.insert(owned.begin(), 0);
        auto ahead = profile().getAhead(kind);
        bool isRound = &kind == &ProfileItems::kAvatar || &kind == &ProfileItems::kFrame;
        // Rounds up, so a last line that is not full still counts: 9 avatars in 4 columns give (9
        // + 3) / 4 = 3 lines.
        size_t columns = isRound ? 4 : 2, lines = (owned.size() + columns - 1) / columns;
        Size cell{isRound ? 148.f : 296.f, &kind == &ProfileItems::kTitle ? 104.f : 152.f};
        list_.setBuildRate(1, 4);
        // The rows are the lines of owned items, then one row for each way of getting more. Rows
        // count from 1, hence the - 1 in both functions. They hold copies of `owned` and `ahead`,
        // so a reload shows the same items while makeCell() reads anew which one is worn;
        // showTab() has to run again to pick up newly won items.
        list_.setRows(
            static_cast<int>(lines + ahead.size()),
            [=](int row) {
                auto line = static_cast<size_t>(row) - 1;
                return line < lines ? cell.height
                                    : PrizesAhead::heightOf(ahead[line - lines].ids.size(), cell, columns);
            },
            [=, this, &kind](int row, const std::shared_ptr<Node>&) -> std::shared_ptr<Node> {
                auto line = static_cast<size_t>(row) - 1;
                if (line >= lines) return makeAhead(kind, ahead[line - lines], cell, columns);
                auto shown = std::make_shared<Node>();
                // The last line stops at the end of `owned`. The columns lie evenly about the
                // middle: 4 of 148 at -222, -74, 74 and 222, or 2 of 296 at -148 and 148.
                for (size_t i = line * columns; i < std::min(owned.size(), (line + 1) * columns); ++i)
                    shown->add(makeCell(kind, owned[i], cell))
                        .setPosition(cell.width * (static_cast<float>(i % columns) -
                                                   static_cast<float>(columns - 1) / 2),
                                     0);
                return shown;
            });
    }

    static std::shared_ptr<Node> makeAhead(const ProfileItems::Kind& kind, const ProfileControl::Ahead& ahead,
                                           Size cell, size_t columns)
    {
        PrizesAhead::Things things;
        for (int64_t id : ahead.ids)
            things.push_back(
                std::make_shared<ProfileItemView>(kind, id, Size{cell.width - 24, cell.height - 24}));
        return std::make_shared<PrizesAhead>(ahead.how, things, cell, columns);
    }

    std::shared_ptr<Node> makeCell(const ProfileItems::Kind& kind, int64_t id, Size size)
    {
        auto cell = CreatorUITools::getInstance().createUi("profile/ui/item");
        cell->setName(kind.name + ("_" + std::to_string(id)));
        bool isWorn = profile().getWorn(kind) == id;
        cell->need("item_node")
            .add(std::make_shared<ProfileItemView>(kind, id, Size{size.width - 24, size.height - 24}));
        cell->need("none").setVisible(id == 0);
        cell->need("worn").setVisible(isWorn);
        cell->need("worn.edge").setSize({size.width - 2, size.height - 2});
        cell->need("worn.tick").setPosition(size.width / 2 - 26, 26 - size.height / 2);
        auto& button = cell->need<Button>("btn");
        button.setSize(size);
        button.setSwallows(false);
        button.setPressedNode(cell->need("item_node"));
        // The item already worn gets no click handler, so a tap on it sends nothing.
        if (!isWorn) button.onClick([this, &kind, id] { change({{kind.request, id}}); });
        return cell;
    }

    void rename()
    {
        std::string name = trim(name_.text());
        // Nothing is sent for a blank or unchanged name; the box just returns to the stored one,
        // which also removes stray spaces.
        if (name.empty() || name == User::getInstance().getUserName())
            name_.setText(User::getInstance().getUserName());
        else
            change({{"nick_name", name}});
    }

    void change(const Value& changes)
    {
        // Runs when the change is dropped. showPlayer() puts the old name back in the box, since a
        // failed change does not announce EDIT_HEADER.
        auto failed = [self = Handle<ProfileCardDialog>(*this)] {
            if (!self) return;
            self->showPlayer();
            Banner::show("Your profile could not be changed. Please try again.");
        };
        profile().sendUserInfo(changes, {[] {}, failed});
    }

    EditBox& name_;
    ListView& list_;
};

const Popup<ProfileCardDialog> profileCardPopup("profile_main", {"profile", "titles", "profile_card"});

} // namespace
