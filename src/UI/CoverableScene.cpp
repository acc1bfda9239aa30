/*
 * Skips drawing whatever lies behind a covering dialog, and regularly frees cached resources. The
 * scene draws as usual when no visible child covers it.
 */
#include "src/UI/CoverableScene.h"

#include "engine/draw/Texture.h"
#include "engine/skeleton/Skeleton.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/CreatorNode.h"

#include <algorithm>

CoverableScene::CoverableScene(std::string_view name) : Scene(name)
{
    run(forever(sequence(delay(120), call(forgetUnused))));
}

void CoverableScene::forgetUnused()
{
    CreatorUITools::getInstance().forgetAll();
    Skeleton::purge();
    Texture::purge();
}

void CoverableScene::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    auto covers = [](const auto& child) {
        auto* dialog = dynamic_cast<const CreatorNode*>(child.get());
        return dialog && dialog->isVisible() && dialog->coversScene();
    };
    // Searched from the front, so the foremost covering dialog counts and the most is skipped.
    auto cover = std::find_if(children().rbegin(), children().rend(), covers);
    if (cover == children().rend()) return Scene::visit(canvas, parent, inherited);

    Paint own, forChildren;
    // Scene::visit is bypassed here, so the scene's own paint must be worked out for the children.
    if (!isPainted(inherited, own, forChildren)) return;
    // base() points one past the dialog found; one step back includes the dialog itself.
    for (auto child = std::prev(cover.base()); child != children().end(); ++child)
        visitChild(**child, canvas, parent * local(), forChildren);
}
