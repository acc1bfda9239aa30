/*
 * Runs the connection as a state machine that poll moves on, called by the scheduler from the
 * first reconnect onwards. A poll notices sleep, reports an end that the game asked for, opens a
 * line when one is due, and otherwise reads what has arrived and tells the game. A callback may
 * end the line, so line_ is compared with the earlier pointer before the work goes on. Only poll
 * opens lines, so an ended one leaves line_ null until then.
 */
#include "platform/SocketBridge.h"

#include "engine/audio/Sound.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "platform/TlsLine.h"

#include <algorithm>
#include <utility>

SocketBridge::SocketBridge() : makeLine_(openTlsLine) {}

void SocketBridge::init(const std::string& host, int port)
{
    host_ = host;
    port_ = port;
    reconnect();
}

void SocketBridge::changeServerPort(const std::string& host, int port)
{
    host_ = host;
    port_ = port;
}

void SocketBridge::reconnect()
{
    // This clears isWanted_, so it has to come before the line that sets it.
    closeSkt();
    isWanted_ = true;
    next_ = pause_ = 0;
    // Closing does not stop the poller, which still has to report the end, so it may be running
    // already.
    if (Scheduler::shared().isPending(poller_)) return;
    polled_ = Clock::now();
    poller_ = Scheduler::shared().every(0, [this, self = Handle<SocketBridge>(*this)] {
        if (self) poll();
    });
}

void SocketBridge::closeSkt()
{
    line_.reset();
    isWanted_ = false;
    // The end is only marked here, and poll reports it. With = in place of |=, a second call
    // before that poll would find isOpen_ false and wipe the mark.
    wasEnded_ |= std::exchange(isOpen_, false);
}

void SocketBridge::sendTable(const Value& message)
{
    if (isOpen_) line_->write(Messages::write(message[1].text(), message[2]));
}

void SocketBridge::enterBackground()
{
    leave(Clock::now());
}

void SocketBridge::leave(double moment)
{
    leftAt_ = moment;
    tell(MessageType::enter_background);
}

void SocketBridge::enterForeground()
{
    // Starts the gap between frames afresh, so that noticeSleep does not report the same absence
    // again.
    polled_ = Clock::now();
    Sound::shared().endPauseAll(); // the game may decide otherwise
    tell(MessageType::enter_foreground);
}

/// No platform tells that the device falls asleep under the running game.
void SocketBridge::noticeSleep()
{
    double last = std::exchange(polled_, Clock::now());
    // With polls at 100 and 175 the gap is 75 seconds: the game is told that it left, with leftAt_
    // at 100, and then that it is back.
    if (polled_ - last <= kLongestFrame) return;
    leave(last);
    enterForeground();
}

void SocketBridge::poll()
{
    noticeSleep();
    if (std::exchange(wasEnded_, false)) tell(MessageType::socket_close);
    if (!line_) {
        if (isWanted_ && Clock::now() >= next_) openLine();
        return;
    }
    std::string bytes;
    Line* line = line_.get();
    Line::State state = line->poll(bytes);
    if (state == Line::State::Open && !isOpen_) {
        isOpen_ = true;
        tell(MessageType::socket_open);
    }
    // Bytes that came together with the end of an open line are read before the loss is told.
    if (isOpen_ && line == line_.get()) read(bytes);
    if (line != line_.get()) return; // whoever was told has ended it
    if (state == Line::State::Closed)
        lose(isOpen_ ? MessageType::socket_close : MessageType::socket_error, line->fault(), line->advice());
    else if (state == Line::State::Opening && Clock::now() - next_ > kPatience)
        lose(MessageType::socket_error, "no answer");
}

void SocketBridge::openLine()
{
    // From here on next_ holds the start of this attempt, against which poll measures kPatience.
    next_ = Clock::now();
    // Half a message from the previous line must not run into the first bytes of the new one.
    reader_ = {};
    line_ = makeLine_(host_, port_);
}

void SocketBridge::read(const std::string& bytes)
{
    Line* line = line_.get();
    reader_.add(bytes);
    while (auto message = reader_.next()) {
        pause_ = 0;
        tell(MessageType::socket_message, *message);
        if (line != line_.get()) return;
    }
    if (reader_.fault().empty()) return;
    std::string fault = reader_.fault();
    logs::warn("the server is not understood: " + fault);
    tell(MessageType::error_code, {{"error", fault}});
    if (line == line_.get()) lose(MessageType::socket_close, fault);
}

void SocketBridge::lose(MessageType type, const std::string& fault, const std::string& advice)
{
    line_.reset();
    isOpen_ = false;
    // Repeated losses wait 0.5, 1, 2, 4, 8 and then 8 seconds again. Only a received message or
    // reconnect sets the pause back, not the mere opening of a line.
    pause_ = std::clamp(pause_ * 2, kFirstPause, kLongestPause);
    next_ = Clock::now() + pause_;
    tell(type, {{"error", fault}, {"advice", advice}});
}

void SocketBridge::tell(MessageType type, const Value& data)
{
    if (callback_) errors::guard("socket", [&] { callback_(type, data); });
}
