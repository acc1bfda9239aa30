#pragma once

#include "engine/draw/RenderTarget.h"
#include "src/MirtPlugins/EraserMap.h"

#include <functional>
#include <memory>
#include <optional>

/// A scratch card: a finger rubs a coat off the picture below. Its origin is the middle of the card.
///
///     auto& card = add(std::make_shared<Eraser>(Eraser::Options{prize, coat, brush}));
///     card.registerEraseCallback([this](Eraser::Moment moment, double progress, int) {
///         if (moment == Eraser::Moment::End && progress > 0.8) uncover();
///     });
class Eraser : public Node {
public:
    struct Options {
        std::string bg_sp_path;    // what lies below; it may be missing
        std::string front_sp_path; // the coat
        std::string point_sp_path; // the brush, a transparent picture; without it nothing is erased
        int point_radius = 30;     // of the area that a finger rubs off
        /// The part of the coat that counts, from its lower left corner; a size of 0 means all.
        Rect erase_window_rect;
        bool close_phagocytic_touch = false; // nodes below are touched too
    };
    enum class EraserType { RECTANGULAR, CIRCLE };
    enum class EraserSatus { INIT, ERASERING, PAUSE, STOP };
    enum class Moment { Start, Move, End, Stop };
    /// `erased` is what a movement alone uncovered, in points.
    using Callback = std::function<void(Moment moment, double progress, int erased)>;

    explicit Eraser(const Options& options);

    void registerEraseCallback(Callback callback) { callback_ = std::move(callback); }
    /// The uncovered share of the window. While a finger rubs it is an estimate, which `is_refresh` corrects.
    double getProgress(bool is_refresh = false);
    Rect getEraseWindowRect() const { return window_; }
    EraserSatus getStatus() const { return status_; }
    /// Why the card could not be made; empty on success.
    const std::string& getErr() const { return error_; }
    /// How the uncovered part is estimated during a stroke.
    void setEarserType(EraserType type) { type_ = type; }

    void pauseErasing() { setStatus(EraserSatus::PAUSE); }
    void stopErasing();
    /// Returns a paused card to its state before the pause; a stopped card stays stopped.
    void resumeErasing();
    /// Restores the whole coat.
    void reset();

    /// Rubs once, in any state. The point counts from the coat's lower left corner.
    void erase(Vec2 point);
    /// Leaves the coat only where this picture is solid. Masks add up until reset().
    void updateBlendSprite(const std::string& picture);

    /// Called with each point that a finger rubs.
    std::function<void(Vec2 point)> onRubbed;

private:
    void addCoat(const Options& options);
    void setStatus(EraserSatus status);
    void drawCoat();
    void drawPicture(const std::string& picture, Canvas::Blend blend);
    void drawErased(Vec2 point);
    void tell(Moment moment, double progress, int erased = 0);

    Handle<RenderTarget> coat_;
    std::string coatPicture_;
    std::vector<std::string> masks_;
    bool hasBrush_;
    int radius_;
    Rect window_;
    std::unique_ptr<EraserMap> map_;
    double erased_ = 0;        // estimated cells
    std::vector<Vec2> rubbed_; // for a window that opens later, or anew
    EraserType type_ = EraserType::RECTANGULAR;
    EraserSatus status_ = EraserSatus::INIT;
    std::optional<EraserSatus> lastStatus_;
    std::string error_;
    Callback callback_;
};
