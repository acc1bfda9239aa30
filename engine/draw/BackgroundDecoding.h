#pragma once

/// While one exists, a picture that is drawn for the first time is left out and decoded by a worker, instead
/// of holding up the frame, and only a few decoded ones go to the graphics card. For drawing what is still
/// fading in; make one for each frame.
class BackgroundDecoding {
public:
    BackgroundDecoding()
    {
        if (count_++ == 0) pixelsLeft_ = 500'000;
    }
    ~BackgroundDecoding() { --count_; }
    BackgroundDecoding(const BackgroundDecoding&) = delete;
    BackgroundDecoding& operator=(const BackgroundDecoding&) = delete;

    static bool isOn() { return count_ > 0; }
    /// Counts a picture of so many pixels against this frame's share; false when that is used up.
    static bool takeUpload(float pixels)
    {
        if (pixelsLeft_ <= 0) return false;
        pixelsLeft_ -= pixels;
        return true;
    }

private:
    static inline float pixelsLeft_ = 0;
    static inline int count_ = 0;
};
