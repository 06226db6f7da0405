#pragma once

#include "engine/controls/Label.h"
#include "engine/controls/List.h"
#include "engine/scene/Sequence.h"
#include "game/social/ChatModel.h"

enum class Links { Act, Rest };

// A line of the chat, with a place to tap on whatever it names.
class NewsItem : public Node {
 public:
  NewsItem(const Owner& reader, Links links);
  void show(const SingleChatVo& line);

 private:
  const Owner& reader_;
  const Links links_;
  Label& text_;
  Node& places_;
};

// What the player wants to see of the chat, the newest at the bottom and in sight.
class NewsListView : public List<NewsItem, SingleChatVo> {
 public:
  explicit NewsListView(Links links);

 private:
  Sequence follow();
  void refresh();
};
