#include "art/Mask.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kFar = 1e9f;

void blurLine(const float* from, float* to, int count, int stride, int radius)
{
    auto read = [&](int i) { return i < 0 || i >= count ? 0.f : from[static_cast<ptrdiff_t>(i) * stride]; };
    double sum = 0;
    for (int i = -radius; i < radius; ++i) sum += read(i);
    for (int i = 0; i < count; ++i) {
        sum += read(i + radius);
        to[static_cast<ptrdiff_t>(i) * stride] = static_cast<float>(sum / (2 * radius + 1));
        sum -= read(i - radius);
    }
}

/// For each pixel the nearest one of a given set: first within its column, then among the columns' answers.
class Nearest {
public:
    Nearest(int width, int height) : width_(width), height_(height), squares_(width, height)
    {
        from_.resize(squares_.cover.size());
        int most = std::max(width, height);
        value_.resize(most);
        border_.resize(most + 1);
        place_.resize(most);
        old_.resize(most);
    }

    void addUnless(size_t pixel, bool left) { squares_.cover[pixel] = left ? kFar : 0; }
    void find()
    {
        for (size_t i = 0; i < from_.size(); ++i) from_[i] = static_cast<int>(i);
        for (int x = 0; x < width_; ++x) run(x, height_, width_);
        for (int y = 0; y < height_; ++y) run(y * width_, width_, 1);
    }
    float distance(size_t pixel) const { return std::sqrt(squares_.cover[pixel]); }
    size_t source(size_t pixel) const { return from_[pixel]; }

private:
    /// The lower envelope of a parabola above each pixel of the line.
    void run(int start, int count, int stride)
    {
        auto at = [=](int i) { return start + static_cast<size_t>(i) * stride; };
        for (int i = 0; i < count; ++i) {
            value_[i] = squares_.cover[at(i)];
            old_[i] = from_[at(i)];
        }
        int top = 0;
        place_[0] = 0;
        border_[0] = -kFar;
        border_[1] = kFar;
        for (int i = 1; i < count; ++i) {
            float cross;
            do {
                int j = place_[top];
                cross = ((value_[i] - value_[j]) / static_cast<float>(i - j) + static_cast<float>(i + j)) / 2;
            } while (cross <= border_[top] && --top >= 0);
            place_[++top] = i;
            border_[top] = cross;
            border_[top + 1] = kFar;
        }
        for (int i = 0, k = 0; i < count; ++i) {
            while (border_[k + 1] < static_cast<float>(i)) ++k;
            float step = static_cast<float>(i - place_[k]);
            squares_.cover[at(i)] = value_[place_[k]] + step * step;
            from_[at(i)] = old_[place_[k]];
        }
    }

    int width_, height_;
    Mask squares_;
    std::vector<int> from_, place_, old_;
    std::vector<float> value_, border_;
};

} // namespace

Mask Mask::blurred(double size) const
{
    // Three boxes in a row come close to a bell curve.
    int radius = std::max(1, static_cast<int>(std::lround(size / 3)));
    Mask result = *this, other(width, height);
    if (size < 0.5) return result;
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y) blurLine(&result.at(0, y), &other.at(0, y), width, 1, radius);
        for (int x = 0; x < width; ++x) blurLine(&other.at(x, 0), &result.at(x, 0), height, width, radius);
    }
    return result;
}

Mask Mask::grown(double pixels) const
{
    Mask result = distance();
    for (float& value : result.cover) value = std::clamp(static_cast<float>(pixels) + 0.5f - value, 0.f, 1.f);
    return result;
}

Mask Mask::distance() const
{
    Nearest toInk(width, height), toPaper(width, height);
    for (size_t i = 0; i < cover.size(); ++i) {
        toInk.addUnless(i, cover[i] <= 0);
        toPaper.addUnless(i, cover[i] >= 1);
    }
    toInk.find();
    toPaper.find();
    // The edge runs through the nearest pixel where that one's cover says.
    Mask result(width, height);
    for (size_t i = 0; i < cover.size(); ++i) {
        if (cover[i] <= 0)
            result.cover[i] = toInk.distance(i) + 0.5f - cover[toInk.source(i)];
        else if (cover[i] >= 1)
            result.cover[i] = -toPaper.distance(i) + 0.5f - cover[toPaper.source(i)];
        else
            result.cover[i] = 0.5f - cover[i];
    }
    return result;
}
