#include "engine/widgets/EditBox.h"
#include "engine/core/Log.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

namespace {

struct EditBox_ : testing::Test {
    EditBox_()
    {
        logs::setSink([](logs::Level, std::string_view) {}); // no font here: measures alone matter
        scene = std::make_shared<Scene>("scene");
        Stage::shared().runScene(scene);
        box = &field(300);
        box->began = [this] { events += "began "; };
        box->changed = [this] { events += "changed "; };
        box->ended = [this] { events += "ended "; };
        box->returned = [this] { events += "returned "; };
    }
    ~EditBox_() override
    {
        Stage::shared().clear();
        logs::setSink(nullptr);
    }

    EditBox& field(float y)
    {
        EditBox& made = scene->add(std::make_shared<EditBox>("none.ttf", 20));
        made.setSize({200, 100});
        made.setPosition(300, y);
        return made;
    }
    void tap(Vec2 place, Vec2 moved = {})
    {
        Touches& touches = Stage::shared().touches();
        touches.begin(0, place);
        touches.end(0, place + moved);
        Stage::shared().frame(0.1);
    }
    std::string happened() { return std::exchange(events, ""); }

    std::shared_ptr<Scene> scene;
    EditBox* box;
    std::string events;
};

TEST_F(EditBox_, aTapOpensItAndATouchElsewhereEndsIt)
{
    tap({300, 300}, {0, 30});
    EXPECT_FALSE(box->isOpen());
    tap({300, 300});
    tap({310, 300});
    EXPECT_EQ(happened(), "began ");
    tap({50, 900});
    EXPECT_EQ(happened(), "ended ");
    EXPECT_FALSE(Keyboard::shared().isOpen());

    EditBox& other = field(600);
    box->open();
    other.open();
    EXPECT_EQ(happened(), "began ended ");
    Keyboard::shared().type("x");
    EXPECT_EQ(box->text() + "|" + other.text(), "|x");
    other.removeFromParent();
    EXPECT_FALSE(Keyboard::shared().isOpen());
}

TEST_F(EditBox_, takesWholeCharactersUpToTheMost)
{
    box->setMostCharacters(5);
    box->open();
    happened();
    Keyboard::shared().type("añ漢");
    Keyboard::shared().type("😀xyz");
    EXPECT_EQ(box->text(), "añ漢😀x");
    Keyboard::shared().type("y");
    EXPECT_EQ(happened(), "changed changed ");
    for (int i = 0; i < 3; ++i) Keyboard::shared().erase();
    EXPECT_EQ(box->text(), "añ");
    for (int i = 0; i < 3; ++i) Keyboard::shared().erase();
    EXPECT_EQ(box->text(), "");
    EXPECT_EQ(happened(), "changed changed changed changed changed ");
}

TEST_F(EditBox_, theReturnKeyEndsOneLineAndBreaksMany)
{
    box->open();
    Keyboard::shared().enter();
    EXPECT_EQ(happened(), "began returned ended ");
    box->setManyLines(true);
    box->open();
    Keyboard::shared().type("a");
    Keyboard::shared().enter();
    EXPECT_EQ(happened(), "began changed changed ");
    EXPECT_EQ(box->text(), "a\n");
}

TEST_F(EditBox_, showsThePlaceholderWhileEmpty)
{
    box->setPlaceholder("Your name");
    EXPECT_TRUE(box->placeholder().isVisible());
    box->setText("gehéim");
    EXPECT_FALSE(box->placeholder().isVisible());
}

TEST_F(EditBox_, keepsTheEndInSightWhileTyping)
{
    std::string text;
    for (int i = 0; i < 30; ++i) text += "word ";
    for (bool many : {false, true}) {
        box->setManyLines(many);
        box->setText(text);
        Vec2 before = box->label().local() * box->label().end();
        EXPECT_FALSE((Rect{0, 0, 200, 100}.contains(before))) << many;
        box->open();
        Vec2 end = box->label().local() * box->label().end();
        EXPECT_TRUE((Rect{0, 0, 200, 100}.contains(end))) << many;
        box->close();
    }
}

} // namespace
