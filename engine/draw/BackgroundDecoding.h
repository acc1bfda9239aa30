#pragma once

#include <algorithm>
#include <utility>

/// For drawing what nobody sees yet, since it is about to appear; make one for each frame. While one exists,
/// a picture that is drawn for the first time is left out until a worker has decoded it and it has gone to
/// the graphics card, some rows a frame, instead of holding up the frame.
class BackgroundDecoding {
public:
    BackgroundDecoding()
    {
        if (count_++ > 0) return;
        pixelsLeft_ = memoryLeft_ = kPixels;
        isWhole_ = true;
    }
    ~BackgroundDecoding() { --count_; }
    BackgroundDecoding(const BackgroundDecoding&) = delete;
    BackgroundDecoding& operator=(const BackgroundDecoding&) = delete;

    static bool isOn() { return count_ > 0; }
    /// Whether no picture had to be left out, so far in this frame or in the last one.
    static bool isWhole() { return isWhole_; }
    static void leaveOut() { isWhole_ = false; }
    /// Counts what has come of the pictures that were left out.
    static int arrivals() { return arrivals_; }
    static void arrive() { ++arrivals_; }
    /// Draws, and says whether no picture had to be left out of it.
    template <class Drawing>
    static bool isWholeAfter(const Drawing& drawing)
    {
        bool wasWhole = std::exchange(isWhole_, true);
        drawing();
        return std::exchange(isWhole_, isWhole_ && wasWhole);
    }
    /// Whether a picture of so many pixels may get its memory in this frame. Where the processor draws, that
    /// takes ten times longer than sending the pixels, so a large picture is the only one of its frame.
    static bool takeMemory(int pixels)
    {
        if (memoryLeft_ < std::min(pixels, kPixels)) return false;
        memoryLeft_ -= pixels;
        return true;
    }
    /// How many rows of this width may still go to the card in this frame; counts them.
    static int takeRows(int width, int wanted)
    {
        int rows = std::clamp(pixelsLeft_ / width, 0, wanted);
        pixelsLeft_ -= rows * width;
        return rows;
    }

private:
    static constexpr int kPixels = 1'000'000; // in a frame

    static inline int pixelsLeft_ = 0, memoryLeft_ = 0;
    static inline int count_ = 0;
    static inline bool isWhole_ = true;
    static inline int arrivals_ = 0;
};

/// Of whoever waits for missing pictures: it lasts as long as more of them keep arriving.
class Patience {
public:
    bool isOver(double seconds)
    {
        constexpr double kLongest = 0.8, kSlowFrame = 1 / 30.0;
        if (std::exchange(arrivals_, BackgroundDecoding::arrivals()) != BackgroundDecoding::arrivals())
            waited_ = 0;
        // After a tap, a frame has also lasted as long as what comes next took to build.
        waited_ += std::min(seconds, kSlowFrame);
        return waited_ > kLongest;
    }

private:
    double waited_ = 0;
    int arrivals_ = 0;
};
