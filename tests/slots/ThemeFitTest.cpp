/*
 * Checks the arithmetic that places a theme between header and footer, the choice of a placement
 * by height, and the figures of the download text. None of it needs a client: requests and byte
 * counts go in, numbers and words come out.
 */
#include "src/SlotGameTheme/Common/ThemeFit.h"
#include "engine/core/Json.h"
#include "src/SlotGameTheme/Common/ThemeDownloadProgress.h"

#include <gtest/gtest.h>

TEST(ThemeFit, liesBetweenHeaderAndFooter)
{
    constexpr ThemeFit::Logo kLogo{100, 0.5, 1};
    struct Case {
        const char* name;
        ThemeFit::Request request;
        double scale, centre, logoHeight;
    };
    // In the second case 900 into 450 gives scale 0.5; the middle is 200 + 225, and the offset is
    // scaled too, so 20 makes it 445. With a logo, 96 to spare leaves one of 80 and the theme at
    // the bottom, while 40 leaves none. The last centre is plain 320: its offset of 9 is not
    // added.
    const Case cases[] = {
        {"fits", {.bottom = 200, .distance = 900, .theme_height = 900}, 1, 650, 0},
        {"is too high", {.bottom = 200, .distance = 450, .theme_height = 900, .offset = 40}, 0.5, 445, 0},
        {"stands on the footer",
         {.bottom = 200, .distance = 900, .theme_height = 600, .kind = ThemeFit::Kind::Down},
         1,
         500,
         0},
        {"has room for a whole logo",
         {.bottom = 0, .distance = 1000, .theme_height = 600, .logo = kLogo},
         1,
         440,
         100},
        {"for a small one", {.bottom = 0, .distance = 696, .theme_height = 600, .logo = kLogo}, 1, 300, 80},
        {"for none",
         {.bottom = 0, .distance = 640, .theme_height = 600, .offset = 9, .logo = kLogo},
         1,
         320,
         0},
    };
    for (const Case& c : cases) {
        ThemeFit fit = ThemeFit::of(c.request);
        EXPECT_DOUBLE_EQ(fit.scale, c.scale) << c.name;
        EXPECT_DOUBLE_EQ(fit.centre, c.centre) << c.name;
        EXPECT_DOUBLE_EQ(fit.logoHeight, c.logoHeight) << c.name;
    }
}

TEST(ThemeFit, choosesByHeight)
{
    Value rows = json::parse(R"([[0,"middle"],[900,"down",20],[900,"middle",40],[1200,"down"]])").value;
    ThemeFit::Request request{.distance = 950};
    ThemeFit::choose(rows, request);
    // Rows that start at 900 or lower fit a distance of 950, and the later of two equal starts
    // wins.
    EXPECT_EQ(request.offset, 40);
    EXPECT_EQ(request.kind, ThemeFit::Kind::Middle);
    request = {.distance = 899};
    ThemeFit::choose(rows, request);
    EXPECT_EQ(request.offset, 0);
}

TEST(ThemeDownloadProgress, countsAllPacksAndTheirBytes)
{
    Res pack{DOWNLOAD_TYPE::THEME, "1"};
    ThemeDownloadProgress progress(2, 1);
    progress.add(pack);
    // One of two packs is already done, which gives 50. The new one at 60 then makes (100 + 60) /
    // 2 = 80.
    EXPECT_EQ(progress.percent(), 50);
    EXPECT_EQ(progress.text(), "");
    progress.set(pack, 60, 250'000, 500'000);
    EXPECT_EQ(progress.percent(), 80);
    EXPECT_EQ(progress.text(), "Loading Game Resources ( 244 KB / 488 KB )");
    progress.set(pack, 60, 750'000, 1'500'000);
    // Bytes are first cut to whole KB and then to two decimals: 1,500,000 gives 1464 KB, and 1464
    // / 1024 is shown as 1.42, not 1.43.
    EXPECT_EQ(progress.text(), "Loading Game Resources ( 0.71 MB / 1.42 MB )");
    progress.set({DOWNLOAD_TYPE::THEME, "2"}, 100, 1, 1);
    progress.finish();
    EXPECT_EQ(progress.percent(), 100);
}
