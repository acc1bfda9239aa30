/*
 * Keeps a sprite whose picture is a texture that other nodes are drawn into. Rendering, clearing
 * and drawing each open it first, which makes the texture if needed and has onNew fill it.
 */
#include "engine/draw/RenderTarget.h"

#include "engine/draw/BackgroundDecoding.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Window.h"

#include <cmath>
#include <utility>

bool RenderTarget::open()
{
    if (!frame() || !frame().texture->plain()) {
        Canvas* canvas = Window::canvas();
        if (!canvas) return false;
        float density = Screen::pixels().width / Screen::width();
        // Rounded up so that a part of a pixel still gets room: 20.4 becomes 21.
        Size pixels{std::ceil(width() * density), std::ceil(height() * density)};
        auto texture = canvas->makeTarget(pixels);
        if (!texture) return false;
        setFrame({texture, {0, 0, pixels.width, pixels.height}, false, {}, pixels});
        lacksContent_ = true;
    }
    // The flag must be down before clear is called, because clear opens the target again and would
    // otherwise come back here without end.
    if (onNew && std::exchange(lacksContent_, false)) {
        clear();
        lacksContent_ = !BackgroundDecoding::isWholeAfter(onNew);
    }
    return true;
}

void RenderTarget::render(Node& node)
{
    if (!open()) return;
    Canvas& canvas = *Window::canvas();
    canvas.pushTarget(*frame().texture, {0, 0, width(), height()});
    node.visit(canvas, {}, {});
    canvas.popTarget();
}

void RenderTarget::clear()
{
    if (!open()) return;
    Canvas& canvas = *Window::canvas();
    canvas.pushTarget(*frame().texture, {0, 0, width(), height()});
    // Replace is needed, as a fully transparent colour blended normally would change nothing.
    canvas.fill({}, {0, 0, width(), height()}, {0, 0, 0, 0}, Canvas::Blend::Replace);
    canvas.popTarget();
}

void RenderTarget::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    if (open()) Sprite::draw(canvas, world, paint);
}
