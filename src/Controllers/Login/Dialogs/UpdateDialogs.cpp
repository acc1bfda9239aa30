#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "src/Common/Links.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Leads to the store's page. It stays open there, since the player may come back without the new version.
void addUpdateButton(Node& place, double size = 1.2)
{
    UICommonButton::create(
        place, {.label_str = "UPDATE", .touchFunc = [] { Links::openStorePage(); }, .btn_size = size});
}

/// This version may not run any more. The lobby stays closed.
class ForcedUpdateDialog : public CreatorNode {
public:
    ForcedUpdateDialog() : CreatorNode("commontips/ui/update01")
    {
        addUpdateButton(root().need("btn_Update"));
        root().need("btn_close").setVisible(false);
        showNews();
        LoginControl::getInstance().setUpdateGameDialog(*this);
    }

protected:
    void playShow() override { root().component<Animation>()->play("open_update01"); }
    bool closesOnBack() const override { return false; }

private:
    void showNews()
    {
        std::vector<Label*> messages; // they share a name
        for (const auto& child : root().children())
            if (child->name() == "tips02") messages.push_back(&dynamic_cast<Label&>(*child));
        for (size_t i = 0; const char* field : {"title", "content"}) {
            Label& message = *messages.at(i++);
            std::string news = LoginControl::getInstance().updateText(field);
            if (news.empty()) continue;
            message.shrinkToWidth(message.width());
            message.setText(news);
        }
    }
};

/// There is a newer version.
class UpdateNoticeDialog : public CreatorNode {
public:
    UpdateNoticeDialog() : CreatorNode("commontips/ui/new_version")
    {
        addUpdateButton(root().need("btn_update"), 1);
        root().need<Label>("lbl").setText("PLAYER ID: " + std::to_string(User::getInstance().getUserID()));
    }
};

/// The notice at a login. The lobby waits until the player has chosen.
class NewVersionDialog : public UpdateNoticeDialog {
public:
    NewVersionDialog() { LoginControl::getInstance().setUpdateGameDialog(*this); }

protected:
    void onClose() override
    {
        LoginControl::getInstance().setUpdateGameDialog({});
        LoginControl::getInstance().checkEnterGame();
    }
};

/// A slot theme needs a newer version: {name, bg, icon, name_picture}, the last three pictures of its icon.
class ThemeUpdateDialog : public CreatorNode {
public:
    explicit ThemeUpdateDialog(const Value& theme) : CreatorNode("commontips/ui/update02")
    {
        addUpdateButton(root().need("btn_Update"));
        onClick("root.btn_close", [this] { hide(); });
        writeName(theme["name"].text());
        if (!theme["icon"].exists()) showPhone();
        for (auto [node, picture] : {std::pair("bg", "bg"), {"icon", "icon"}, {"name", "name_picture"}})
            if (theme[picture].exists())
                root().need<Sprite>(std::string("icon_node.") + node).setPicture(theme[picture].text());
    }

private:
    void showPhone()
    {
        auto& phone = root()
                          .need("icon_node")
                          .add(std::make_shared<Skeleton>("commontips/spines/update01/update01_phone"));
        phone.play("animation", true);
    }
    /// The full stop follows the name, whose room ends at the panel's edge.
    void writeName(const std::string& name)
    {
        auto& label = root().need<Label>("slot_name");
        label.shrinkToWidth(label.width());
        label.setText(name);
        root().need("tips03").setPosition(label.x() + label.textSize().width + 4, label.y());
    }
};

const Popup<ForcedUpdateDialog> forcedUpdatePopup("update01", {"commontips"});
const Popup<NewVersionDialog> newVersionPopup("new_version", {"commontips"});
const Popup<UpdateNoticeDialog> updateNoticePopup("UpdateAppDialog_popup", {"commontips"});
const Popup<UpdateNoticeDialog> manualUpdatePopup("update_manual", {"commontips"});
const Popup<ThemeUpdateDialog> themeUpdatePopup("update02", {"commontips"});

} // namespace
