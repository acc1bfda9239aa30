/*
 * Starts the connection to the game server: it hands the chosen host and port to the socket first,
 * logs the step, and then connects, or changes the server port when isUpdate is set.
 */
#include "src/Network/GameEntry.h"

#include "engine/Node.h"
#include "src/Common/ClientRecord.h"
#include "src/Model/User.h"
#include "src/Network/ServerConfig.h"
#include "src/Network/Socket.h"

void enterGame(const Handle<Node>&, bool isUpdate)
{
    auto server = ServerConfig::getInstance().choose();
    Socket& socket = Socket::getInstance();
    socket.setServer(server.host, server.port);
    User::getInstance();
    send_codeInfo_VL(Splunk_Type::ACTION,
                     {{"pid", PID::network}, {"aid", 101}, {"current", "connect_socket"}});
    if (isUpdate)
        socket.changeServerPort();
    else
        socket.connect();
}
