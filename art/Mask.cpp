#include "art/Mask.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kFar = 1e12f;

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

/// Squared distances along one line: the lower envelope of a parabola above each pixel.
struct Envelope {
    std::vector<float> value, border;
    std::vector<int> place;

    explicit Envelope(int most) : value(most), border(most + 1), place(most) {}

    void run(float* line, int count, int stride)
    {
        for (int i = 0; i < count; ++i) value[i] = line[static_cast<ptrdiff_t>(i) * stride];
        int top = 0;
        place[0] = 0;
        border[0] = -kFar;
        border[1] = kFar;
        for (int i = 1; i < count; ++i) {
            float cross;
            do {
                int j = place[top];
                cross = (value[i] - value[j] + static_cast<float>(i) * i - static_cast<float>(j) * j) /
                        (i - j) / 2;
            } while (cross <= border[top] && --top >= 0);
            place[++top] = i;
            border[top] = cross;
            border[top + 1] = kFar;
        }
        for (int i = 0, k = 0; i < count; ++i) {
            while (border[k + 1] < i) ++k;
            float step = static_cast<float>(i - place[k]);
            line[static_cast<ptrdiff_t>(i) * stride] = value[place[k]] + step * step;
        }
    }
};

void spread(Mask& squares)
{
    Envelope envelope(std::max(squares.width, squares.height));
    for (int x = 0; x < squares.width; ++x) envelope.run(&squares.at(x, 0), squares.height, squares.width);
    for (int y = 0; y < squares.height; ++y) envelope.run(&squares.at(0, y), squares.width, 1);
}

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

Mask Mask::distance() const
{
    Mask outside(width, height), inside(width, height);
    for (size_t i = 0; i < cover.size(); ++i) {
        float a = cover[i], edge = 0.5f - a;
        outside.cover[i] = a >= 1 ? 0 : a <= 0 ? kFar : std::max(0.f, edge) * std::max(0.f, edge);
        inside.cover[i] = a <= 0 ? 0 : a >= 1 ? kFar : std::min(0.f, edge) * std::min(0.f, edge);
    }
    spread(outside);
    spread(inside);
    for (size_t i = 0; i < cover.size(); ++i)
        outside.cover[i] = std::sqrt(outside.cover[i]) - std::sqrt(inside.cover[i]);
    return outside;
}
