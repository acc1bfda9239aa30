/*
 * Shows one fixed picture, stretched to a square of the given size.
 */
#include "src/Systems/HeaderFooter/Avatar.h"

#include "engine/draw/Sprite.h"

Avatar::Avatar(float size)
{
    auto& picture = add(std::make_shared<Sprite>("commonpics/avatar/avatar_1.png"));
    picture.setSize({size, size});
}
