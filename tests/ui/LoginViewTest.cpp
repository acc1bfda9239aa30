/*
 * Builds a login view several times with different stored picture settings and checks whether its
 * own scene or the server's picture is shown. The clock stands still at 200, so each case depends
 * on its address and its two times alone. The values go into the store before the view is built.
 */
#include "src/Controllers/Login/LoginView.h"
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "src/Config/Config.h"
#include "src/Network/HttpRequest.h"

#include <gtest/gtest.h>

TEST(LoginViewTest, hasTheBackgroundThatTheServerNamedForTheseDays)
{
    const std::string address = "https://pictures/spring";
    struct Case {
        const char *address, *start, *end;
        bool isShown;
    } cases[] = {
        {"", "100", "300", false},
        {address.c_str(), "100", "300", true},
        {address.c_str(), "201", "300", false},
        {address.c_str(), "100", "200", false},
        {"https://pictures/not_there", "100", "300", false},
    };
    Client client({Files::temporaryFolder("login_view"), 720, 1470, true, false});
    Clock::useVirtual(200);
    std::string picture = Files::read("loading/nopack/logo.png").value_or("");
    // The cache names a file by the hash of its address. The picture is thus there for the first
    // address, while "not_there" has no file.
    Files::writePath(Files::inHome(Config::cachedir() + "/" + HttpRequest::hash(address)), picture);
    Files::forgetFound();
    for (const Case& c : cases) {
        Store::shared().set("login_loading_image", c.address);
        Store::shared().set("login_loading_image_start", c.start);
        Store::shared().set("login_loading_image_end", c.end);
        auto view = std::make_shared<LoginView>();
        // At 200, a start of 201 is still to come and an end of 200 is already past.
        EXPECT_EQ(view->root().need("scene").isVisible(), !c.isShown) << c.address << c.start << c.end;
    }
}
