#pragma once

// FriendActionRes.whitch; the senders of flowers are a list of the client's own
namespace FriendList {
enum { Friends = 1, Blocked = 2, Requests = 3, Close = 4, Flowers = 5 };
}
