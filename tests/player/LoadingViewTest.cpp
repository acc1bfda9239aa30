/*
 * Checks the loading screen: its progress text and bar, its place in the window and the moment at
 * which it gives way to the lobby. A subclass supplies the nodes that the screen works on and
 * replaces the preloading of resources, so a test decides when that ends. The login fixture
 * supplies the connection and counts how often the lobby opens.
 */
#include "engine/scene/Screen.h"
#include "engine/widgets/ProgressBar.h"
#include "tests/player/LoginFixture.h"

namespace {

class View : public LoadingView {
public:
    View()
    {
        root().add(std::make_shared<Node>()).setName("progress_node");
        bar = root().add(std::make_shared<ProgressBar>());
        processBar = Handle<Gauge>(*bar);
    }
    using LoadingView::enter;
    void updateLoadingPercent(double percent) override { told = percent; }
    bool isLobbyResourcePreloadFinished() const override { return isReady; }
    // Keeps the callback instead of loading anything; calling preload() later plays the end of the
    // loading.
    void startLobbyResourcePreload(Once<> ended) override { preload = std::move(ended); }

    std::string text() const
    {
        return dynamic_cast<Label&>(*root().find("progress_node")->children().at(0)).text();
    }

    Handle<ProgressBar> bar;
    Once<> preload;
    double told = 0;
    bool isReady = true;
};

class LoadingViewTest : public LoginFixture {
protected:
    std::shared_ptr<View> show()
    {
        auto scene = std::make_shared<Scene>("LoginScene");
        auto view = std::make_shared<View>();
        scene->add(view);
        Stage::shared().runScene(scene);
        login().setLoadingUI(view);
        return view;
    }
};

TEST_F(LoadingViewTest, tellsWhatHasArrivedAndNeverGoesBack)
{
    auto view = show();
    EXPECT_TRUE(view->addDownloadLabel());
    EXPECT_FALSE(view->addDownloadLabel());
    EXPECT_EQ(view->text(), "Checking Game Resource...");
    EXPECT_EQ(view->bar->getPercentage(), 0);
    // A KB is 1000 bytes here, and fractions are cut: 2999 gives 2. The bar stands at 74.975
    // percent and stays there when the next call reports only 50.
    view->showDownload(2999, 4000);
    EXPECT_EQ(view->text(), "Loading Game Resource (2 KB/4 KB)");
    view->showDownload(2000, 4000);
    EXPECT_NEAR(view->bar->getPercentage(), 75, 0.1);
    view->isReady = false;
    // All bytes are there, but while the lobby's resources are not ready the bar stops at 99.
    view->showDownload(4000, 4000);
    EXPECT_EQ(view->bar->getPercentage(), 99);
}

TEST_F(LoadingViewTest, fitsAWindowThatChangesBeforeTheFirstFrame)
{
    Handle<LoadingView> view = LoadingView::openScene();
    Screen::setWindow(720, 1000);
    step(2 * kFrame);
    // Half of the new height of 1000.
    EXPECT_EQ(view->y(), 500);
    Screen::setWindow(720, 1470);
}

TEST_F(LoadingViewTest, theLobbyOpensWhenTheScreenTheUpdateAndItsResourcesLetIt)
{
    auto view = show();
    view->isReady = false;
    auto updateDialog = std::make_shared<Node>();
    login().setUpdateGameDialog(updateDialog);
    connect();
    EXPECT_EQ(view->told, 100);
    view->enter();
    EXPECT_FALSE(view->preload.waiting());

    // Dropping the pointer ends the dialog, and login() must notice this without being told. Only
    // then does enter() start the preload, and repeated calls still open a single lobby.
    updateDialog.reset();
    view->enter();
    view->enter();
    EXPECT_TRUE(view->preload.waiting());
    EXPECT_EQ(lobbies, 0);
    view->isReady = true;
    view->preload();
    step(kFrame);
    EXPECT_EQ(lobbies, 1);
    EXPECT_FALSE(login().getLoadingUI());
    EXPECT_EQ(view->parent(), nullptr);
}

} // namespace
