/*
 * Connects a controller to the SystemController for its whole life: the constructor adds it, the
 * destructor takes it out, and its command handlers are registered there in between. Events take
 * another way, through the EventCenter.
 */
#include "src/Network/Controller.h"

#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Network/SystemController.h"

Controller::Controller(ResetTurn turn) : resetTurn(turn)
{
    // This runs before the derived constructor, so a virtual call on the controller at this moment
    // would reach only the base version.
    SystemController::getInstance().add(*this);
}

Controller::~Controller()
{
    // The handlers made from member functions hold a bare `this`, so they must not outlive the
    // controller.
    SystemController::getInstance().forget(*this);
}

void Controller::on(std::string_view command, std::function<void(const Value&)> handler)
{
    listen(command, std::move(handler), false);
}

void Controller::onGranted(std::string_view command, std::function<void(const Value&)> handler,
                           Refusal::Test refuses)
{
    on(command, [refuses, handler = std::move(handler)](const Value& reply) {
        if (!refuses(reply)) handler(reply);
    });
}

void Controller::onEvent(std::string_view event, std::function<void(const Value&)> listener)
{
    // The handle is tested at each event, so that a listener does not run on a controller that is
    // gone.
    auto whileAlive = [self = Handle(*this), listener = std::move(listener)](const Value& data) {
        if (self) listener(data);
    };
    EventCenter::registerObjectEvent(event, whileAlive, SystemController::getInstance().newEar(*this));
}

void Controller::listen(std::string_view command, std::function<void(const Value&)> handler, bool isFirst)
{
    SystemController::getInstance().listen(command, *this, std::move(handler), isFirst);
}

Value Controller::activity(int id)
{
    return DataCenter::get("user.activity_data." + std::to_string(id));
}
