#include "src/Systems/Collection/Header/AlbumHeaderTools.h"

#include "engine/io/Files.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/Systems/Collection/CollectionTips.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"

namespace AlbumHeaderTools {

void buildSeasonLayout(const std::string& name, Node& owner)
{
    CreatorUITools& layouts = CreatorUITools::getInstance();
    std::string own = CollectionSeason::getSeasonResourceKey() + "/ui/" + name;
    layouts.createUi(layouts.hasLayout(own) ? own : "collection/ui/" + name, owner);
}

bool showSeasonFrame(Sprite& sprite, const std::string& name)
{
    std::string sheet = CollectionSeason::getSeasonResourceKey() + "/textures/collection_task";
    std::string frame = sheet + "/" + name + ".png";
    if (!Files::exists(sheet + ".plist") || !Sheets::load(sheet + ".plist")) return false;
    if (!Sheets::hasFrame(frame)) return false;
    sprite.setPicture("#" + frame);
    return true;
}

bool showFile(Sprite& sprite, const std::string& path)
{
    if (path.empty() || !Files::exists(path)) return false;
    sprite.setPicture(path);
    return true;
}

void bindButton(Button& button, Node& pressed, Button::Feedback feedback, std::function<void()> clicked)
{
    button.setFeedback(feedback);
    button.setPressedNode(pressed);
    button.onClick(std::move(clicked));
}

void bindTip(Button& button, const std::string& layout, Node& tipNode, Node& anchor)
{
    CollectionTips::setTipBtn(button, layout, tipNode, *button.parent(), [&tipNode, &anchor](Node& tip) {
        tip.setPosition(NodeTools::toNodePos(tipNode, anchor));
    });
}

} // namespace AlbumHeaderTools
