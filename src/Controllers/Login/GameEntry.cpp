/*
 * Points the socket at the chosen server, gives the loading screen to LoginControl and only then
 * starts or moves the connection.
 */
#include "src/Controllers/Login/GameEntry.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/HControllers/Jukebox.h"
#include "src/Network/ServerConfig.h"
#include "src/Network/Socket.h"

void enterGame(const Handle<Node>& view, bool isUpdate)
{
    auto server = ServerConfig::getInstance().choose();
    Socket& socket = Socket::getInstance();
    socket.setServer(server.host, server.port);
    // LoginControl registers its socket listeners in its constructor, so it has to exist before
    // the connection starts.
    auto& login = LoginControl::getInstance();
    // Gives null when the view is gone or is no LoadingView.
    login.setLoadingUI(std::dynamic_pointer_cast<LoadingView>(view.lock()));
    send_codeInfo_VL(Splunk_Type::ACTION,
                     {{"pid", PID::network}, {"aid", 101}, {"current", "connect_socket"}});
    if (isUpdate)
        socket.changeServerPort();
    else
        socket.connect();
    login.checkLoginOrderAfterRequire();
    TimerCallFunc::addCallFunc(Jukebox::loadAllMusic, 0.1);
}
