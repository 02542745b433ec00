// A small web server for tests. The path of a request determines the response:
//  /echo        the request itself               /status/N    this status, with a body
//  /redirect/N  N redirects, then /echo          /zipped      a body that is wrongly marked as compressed
//  /stall       half of the body, then nothing   /cut         half of the body, then the connection is closed
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class TestServer {
 public:
  TestServer() {
    _socket = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
    listen(_socket, 16);
    getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    _port = ntohs(address.sin_port);
    _listener = std::thread([this] { AcceptClients(); });
  }

  ~TestServer() { Close(); }

  std::string Address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(_port) + path;
  }

  // Closes the port and all connections. Later connections are refused.
  void Close() {
    if (_socket < 0) return;
    shutdown(_socket, SHUT_RDWR);
    _listener.join();
    close(_socket);
    _socket = -1;
    for (const int client : _clients) shutdown(client, SHUT_RDWR);
    for (std::thread& clientThread : _clientThreads) clientThread.join();
    for (const int client : _clients) close(client);
  }

 private:
  void AcceptClients() {
    while (true) {
      const int client = accept(_socket, nullptr, nullptr);
      if (client < 0) return;  // the server was closed
      const std::lock_guard lock(_lock);
      _clients.push_back(client);
      _clientThreads.emplace_back([client] { ServeClient(client); });
    }
  }

  static void Send(int client, const std::string& text) {
    send(client, text.data(), text.size(), MSG_NOSIGNAL);
  }

  static void SendResponse(int client, const std::string& status, const std::string& headers,
                           const std::string& body) {
    Send(client, "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
                     headers + "\r\n" + body);
  }

  static std::size_t GetContentLength(const std::string& request) {
    const std::string header = "Content-Length: ";
    const std::size_t position = request.find(header);
    return position == std::string::npos ? 0 : std::stoul(request.substr(position + header.size()));
  }

  static void ServeClient(int client) {
    const std::string headersEnd = "\r\n\r\n";
    std::string received;
    char buffer[65536];
    while (true) {
      const ssize_t count = recv(client, buffer, sizeof buffer, 0);
      if (count <= 0) return;  // the connection was closed
      received.append(buffer, static_cast<std::size_t>(count));
      const std::size_t headersLength = received.find(headersEnd);
      if (headersLength == std::string::npos) continue;
      const std::size_t requestLength = headersLength + headersEnd.size() + GetContentLength(received);
      if (received.size() < requestLength) continue;
      const bool isConnectionOpen = RespondTo(client, received);
      if (!isConnectionOpen) return;
      received.clear();
    }
  }

  // Responds to a request. Returns false if the connection was closed afterwards.
  static bool RespondTo(int client, const std::string& request) {
    const std::size_t pathStart = request.find(' ') + 1;
    const std::string path = request.substr(pathStart, request.find(' ', pathStart) - pathStart);
    const int number = std::atoi(path.substr(path.rfind('/') + 1).c_str());
    const std::string halfResponse = "HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n12345";
    if (path == "/stall") {
      Send(client, halfResponse);
    } else if (path == "/cut") {
      Send(client, halfResponse);
      shutdown(client, SHUT_RDWR);
      return false;
    } else if (path == "/zipped") {
      SendResponse(client, "200 OK", "Content-Encoding: gzip\r\nX-Part: a\r\nx-part: b\r\n", "not unpacked");
    } else if (path.starts_with("/status/")) {
      SendResponse(client, std::to_string(number) + " Said So", "", number == 304 ? "" : "reason");
    } else if (path.starts_with("/redirect/")) {
      const std::string nextPath = number > 1 ? "/redirect/" + std::to_string(number - 1) : "/echo";
      SendResponse(client, "307 Elsewhere", "Location: " + nextPath + "\r\n", "");
    } else {
      SendResponse(client, "200 OK", "", request.starts_with("HEAD") ? "" : request);
    }
    return true;
  }

  int _socket = -1;
  int _port = 0;
  std::thread _listener;
  std::mutex _lock;
  std::vector<int> _clients;
  std::vector<std::thread> _clientThreads;
};
