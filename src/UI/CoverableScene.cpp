#include "src/UI/CoverableScene.h"

#include "engine/draw/Texture.h"
#include "engine/scene/Crossfade.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Event/EventCenter.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/CreatorNode.h"

#include <algorithm>

CoverableScene::CoverableScene(std::string_view name) : Scene(name)
{
    auto heard = [this](const Value& news) {
        if (news["is_show"].boolean())
            covers_.erase(news["from_tag"].text());
        else
            covers_.insert(news["from_tag"].text());
    };
    EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::UPDATE_BACKGROUND_SHOW, heard, *this);
    run(forever(sequence(delay(120), call(forgetUnused))));
}

void CoverableScene::cover(const std::string& from_tag, bool covers)
{
    EventCenter::pushEvent(EVENTNAMES::SYSTEM::UPDATE_BACKGROUND_SHOW,
                           {{"is_show", !covers}, {"from_tag", from_tag}});
}

void CoverableScene::reveal(Node& dialog)
{
    dialog.setVisible(false);
    Crossfade::begin();
    dialog.setVisible(true);
}

void CoverableScene::forgetUnused()
{
    CreatorUITools::getInstance().forgetAll();
    Skeleton::purge();
    Texture::purge();
}

void CoverableScene::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    auto child = std::ranges::find_if(
        children(), [](const auto& node) { return dynamic_cast<CreatorNode*>(node.get()) != nullptr; });
    if (child == children().end()) covers_.clear(); // a cover may have gone without a word
    if (covers_.empty()) return Scene::visit(canvas, parent, inherited);

    Paint own, forChildren;
    if (!isPainted(inherited, own, forChildren)) return;
    for (; child != children().end(); ++child) visitChild(**child, canvas, parent * local(), forChildren);
}
