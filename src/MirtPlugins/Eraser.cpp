/*
 * Draws a coat into a render target and erases discs from it where a finger moves, while an
 * EraserMap keeps count of the uncovered cells. Each movement goes through erase(), which stores
 * the point, draws the hole, marks the map and tells the callback. The stored points and masks are
 * enough to draw the coat again whenever the target's content is lost or cleared.
 */
#include "src/MirtPlugins/Eraser.h"

#include "engine/draw/Shape.h"
#include "engine/io/Files.h"
#include "src/MirtPlugins/EraserRecorder.h"

#include <cmath>

Eraser::Eraser(const Options& options)
    : coatPicture_(options.front_sp_path), hasBrush_(Files::exists(options.point_sp_path)),
      radius_(options.point_radius)
{
    if (Files::exists(options.bg_sp_path)) add(std::make_shared<Sprite>(options.bg_sp_path));
    // Without a coat picture coat_ and map_ stay unset and the status stays INIT. Ask getErr()
    // before calls that use them, such as getProgress() or reset().
    if (!Files::exists(coatPicture_)) {
        error_ = "is not found " + coatPicture_;
        return;
    }
    addCoat(options);
    map_ = std::make_unique<EraserMap>(static_cast<int>(coat_->width()), static_cast<int>(coat_->height()),
                                       window_);
    setStatus(EraserSatus::ERASERING);
}

void Eraser::addCoat(const Options& options)
{
    Size size = Sheets::picture(coatPicture_).size;
    Rect window = options.erase_window_rect;
    if (window.width <= 0) window.width = size.width;
    if (window.height <= 0) window.height = size.height;
    window_ = {std::floor(window.x), std::floor(window.y), std::floor(window.width),
               std::floor(window.height)};

    auto& coat = add(std::make_shared<RenderTarget>(size), 1);
    coat_ = Handle<RenderTarget>(coat);
    // Only the picture has to be made again: the map and the estimate live outside the target and
    // still hold.
    coat.onNew = [this] {
        drawCoat();
        for (Vec2 point : rubbed_) drawErased(point);
    };
    TouchHandler handler;
    handler.swallows = !options.close_phagocytic_touch;
    handler.began = [this](const Touch&) {
        if (status_ != EraserSatus::ERASERING) return false;
        tell(Moment::Start, getProgress());
        return true;
    };
    handler.moved = [this](const Touch& touch) {
        if (status_ != EraserSatus::ERASERING) return;
        Vec2 point = coat_->fromWorld(touch.position);
        if (onRubbed) onRubbed(point);
        erase(point);
    };
    // The end of a stroke counts the map anew, so the progress reported here is free of the errors
    // that the estimate gathered on the way.
    handler.ended = handler.cancelled = [this](const Touch&) { tell(Moment::End, getProgress(true)); };
    coat.setTouch(std::move(handler));
}

double Eraser::getProgress(bool is_refresh)
{
    if (is_refresh) erased_ = map_->countErased();
    return erased_ / map_->area();
}

void Eraser::erase(Vec2 point)
{
    if (!hasBrush_) return;
    if (point.x < 0 || point.y < 0 || point.x > coat_->width() || point.y > coat_->height()) return;
    rubbed_.push_back(point);
    drawErased(point);
    // The square counts cells again that were marked before: with radius 30 it has 61 by 61 cells,
    // so each point away from the card's edges adds 3721, even if the finger hardly moved. The
    // disc adds only new cells.
    int count =
        type_ == EraserType::CIRCLE ? map_->eraseDisc(point, radius_) : map_->eraseSquare(point, 2 * radius_);
    erased_ += count;
    tell(Moment::Move, getProgress(), count);
}

void Eraser::tell(Moment moment, double progress, int erased)
{
    // The callback runs from a copy, so it may register another one while it is running.
    if (auto callback = callback_) callback(moment, progress, erased);
}

// --- States ---

void Eraser::setStatus(EraserSatus status)
{
    lastStatus_ = status_;
    status_ = status;
}

void Eraser::stopErasing()
{
    setStatus(EraserSatus::STOP);
    tell(Moment::Stop, getProgress());
}

void Eraser::resumeErasing()
{
    if (status_ != EraserSatus::PAUSE || !lastStatus_ || lastStatus_ == status_) return;
    setStatus(*lastStatus_);
    // setStatus() has just stored PAUSE as the last status; it is dropped, as there is no pause
    // left to return from.
    lastStatus_.reset();
}

void Eraser::reset()
{
    // A running replay would go on erasing the fresh coat, so it ends first.
    if (auto* recorder = component<EraserRecorder>()) recorder->stopAll();
    map_ = std::make_unique<EraserMap>(static_cast<int>(coat_->width()), static_cast<int>(coat_->height()),
                                       window_);
    erased_ = 0;
    rubbed_.clear();
    masks_.clear();
    coat_->clear();
    drawCoat();
    setStatus(EraserSatus::ERASERING);
}

// --- Drawing ---

void Eraser::drawCoat()
{
    drawPicture(coatPicture_, Canvas::Blend::Normal);
    for (const std::string& mask : masks_) drawPicture(mask, Canvas::Blend::Keep);
}

void Eraser::drawPicture(const std::string& picture, Canvas::Blend blend)
{
    auto sprite = std::make_shared<Sprite>(picture);
    sprite->setSize(coat_->size());
    sprite->setPosition(coat_->width() / 2, coat_->height() / 2);
    sprite->setBlend(blend);
    coat_->render(*sprite);
}

void Eraser::drawErased(Vec2 point)
{
    auto brush = std::make_shared<Shape>();
    brush->setBlend(Canvas::Blend::Erase);
    brush->dot(point, static_cast<float>(radius_), {});
    coat_->render(*brush);
}

void Eraser::updateBlendSprite(const std::string& picture)
{
    if (picture.empty()) return;
    masks_.push_back(picture);
    coat_->clear();
    drawCoat();
    // Clearing the target also filled the holes, so they are rubbed out again; the map did not
    // change.
    for (Vec2 point : rubbed_) drawErased(point);
}
