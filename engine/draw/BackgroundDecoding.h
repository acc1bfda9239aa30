#pragma once

/// While one exists, a picture that is drawn for the first time is left out and decoded by a worker, instead
/// of holding up the frame. For drawing what is still fading in.
class BackgroundDecoding {
public:
    BackgroundDecoding() { ++count_; }
    ~BackgroundDecoding() { --count_; }
    BackgroundDecoding(const BackgroundDecoding&) = delete;
    BackgroundDecoding& operator=(const BackgroundDecoding&) = delete;

    static bool isOn() { return count_ > 0; }

private:
    static inline int count_ = 0;
};
