/*
 * Splits marked-up text into runs that look alike. Reader walks through the markup once: tags
 * change the open fonts and the count of bold tags, while text and entities go through write(),
 * which extends the last run or begins another when the look has changed. What can't be read as a
 * tag or an entity stays as text, so no input is refused. readColor() serves the color attribute
 * and outside callers alike.
 */
#include "engine/render/Markup.h"

#include <charconv>
#include <map>

#include "engine/Unicode.h"

namespace {

constexpr int LARGEST_SIZE = 100;  // markup comes from the server and from other players

bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool isSpace(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; }

// The whole text has to be a number: empty text, a leading space, a rest such as "12px" or a value
// too large for the type all give nothing.
template <class Number, class... Base>
std::optional<Number> readNumber(std::string_view text, Base... base) {
  Number number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base...);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

struct Tag {
  std::string name;  // in small letters, with a slash in front when it closes
  std::string_view attributes;

  // The value in double, single or no quotes.
  std::optional<std::string_view> attribute(std::string_view wanted) const {
    // Each round cuts off one name with its value, at least the equals sign, so the search comes
    // to an end.
    for (std::string_view rest = attributes; !rest.empty();) {
      size_t begin = 0;
      while (begin < rest.size() && !isLetter(rest[begin])) ++begin;
      size_t equals = rest.find('=', begin);
      if (equals == std::string_view::npos) return {};
      std::string_view name = rest.substr(begin, equals - begin);
      while (!name.empty() && isSpace(name.back())) name.remove_suffix(1);

      rest.remove_prefix(equals + 1);
      while (!rest.empty() && isSpace(rest.front())) rest.remove_prefix(1);
      if (rest.empty()) return {};
      bool quoted = rest.front() == '"' || rest.front() == '\'';
      // A quoted value runs to the same quote, so it may hold spaces and the other kind. An
      // unquoted one ends at a space or a slash, as in size=20/.
      std::string_view ends = quoted ? rest.substr(0, 1) : " \t\r\n/";
      if (quoted) rest.remove_prefix(1);
      // Where the closing quote is missing, the value takes all that is left.
      size_t end = std::min(rest.find_first_of(ends), rest.size());
      if (name == wanted) return rest.substr(0, end);
      rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return {};
  }
};

class Reader {
 public:
  Reader(std::string_view markup, float size, Color color, bool bold)
      : rest_(markup), fonts_{{size, color}}, bold_(bold) {}

  std::vector<TextRun> read() {
    // Makes the run that has to be there even if the markup holds no text.
    write("");
    while (!rest_.empty()) {
      if (rest_.front() == '<' && readTag()) continue;
      if (rest_.front() == '&' && readEntity()) continue;
      // The search starts at the second character because the first may be a "<" or "&" that began
      // nothing. It is taken as text, so each round moves on: "a<3" is written as "a" and then
      // "<3", in one run.
      size_t end = std::min(rest_.find_first_of("<&", 1), rest_.size());
      write(rest_.substr(0, end));
      rest_.remove_prefix(end);
    }
    return std::move(runs_);
  }

 private:
  struct Font {
    float size;
    Color color;
  };

  void write(std::string_view text) {
    TextRun run{{}, fonts_.back().size, fonts_.back().color, bold_ || boldTags_ > 0};
    if (runs_.empty() || !runs_.back().looksLike(run)) {
      // Only the run from the start of read() can be empty. For "<b>x</b>" it gives way to the
      // bold one, and a single run is left.
      if (!runs_.empty() && runs_.back().text.empty()) runs_.pop_back();
      runs_.push_back(run);
    }
    runs_.back().text += characters(text);
  }

  bool readTag() {
    size_t name = rest_.starts_with("</") ? 2 : 1;
    size_t end = rest_.find('>');
    // A ">" further on also means that there is a character at rest_[name], so the order of the
    // two tests matters.
    if (end == std::string_view::npos || !isLetter(rest_[name])) return false;
    // Needs no check for the end of the text: the ">" found above is no letter and stops it.
    size_t nameEnd = name;
    while (isLetter(rest_[nameEnd])) ++nameEnd;

    Tag tag{std::string(rest_.substr(1, nameEnd - 1)), rest_.substr(nameEnd, end - nameEnd)};
    for (char& c : tag.name) c = static_cast<char>(isLetter(c) ? c | 0x20 : c);
    rest_.remove_prefix(end + 1);
    follow(tag);
    return true;
  }

  void follow(const Tag& tag) {
    if (tag.name == "br") return write("\n");
    if (tag.name == "font") fonts_.push_back(changed(fonts_.back(), tag));
    // The first font is the caller's and is never taken off, so a closing tag too many does
    // nothing.
    if (tag.name == "/font" && fonts_.size() > 1) fonts_.pop_back();
    // Counted, so that with "<b><b>x</b>y</b>" the y is still bold. Boldness asked for by the
    // caller is kept apart in bold_, and no tag ends it.
    if (tag.name == "b") ++boldTags_;
    if (tag.name == "/b" && boldTags_ > 0) --boldTags_;
  }

  static Font changed(Font font, const Tag& tag) {
    // An attribute that is missing or unreadable leaves the value of the font around it. Sizes are
    // clamped: 500 becomes 100, and -5 becomes 1.
    if (auto color = tag.attribute("color")) font.color = readColor(*color).value_or(font.color);
    if (auto size = readNumber<int>(tag.attribute("size").value_or("")))
      font.size = static_cast<float>(std::clamp(*size, 1, LARGEST_SIZE));
    return font;
  }

  bool readEntity() {
    static const std::map<std::string_view, std::string_view> names = {
        {"lt", "<"}, {"gt", ">"}, {"amp", "&"}, {"quot", "\""}, {"apos", "'"}, {"nbsp", "\u00A0"}};
    size_t end = rest_.find(';');
    if (end == std::string_view::npos) return false;
    std::string_view name = rest_.substr(1, end - 1);
    // The character goes straight into the run and isn't read again: "&amp;lt;" comes out as the
    // text "&lt;".
    if (auto known = names.find(name); known != names.end()) {
      write(known->second);
    } else if (auto code = number(name)) {
      write(utf8(std::u32string_view(&*code, 1)));
    } else {
      return false;
    }
    rest_.remove_prefix(end + 1);
    return true;
  }

  static std::optional<char32_t> number(std::string_view name) {
    if (!name.starts_with('#')) return {};
    bool hex = name.starts_with("#x");
    // "#65" and "#x41" both give the letter A. Beyond 0x10FFFF there are no characters, and such
    // an entity stays as text.
    auto code = readNumber<uint32_t>(name.substr(hex ? 2 : 1), hex ? 16 : 10);
    return code && *code <= 0x10FFFF ? std::optional<char32_t>(*code) : std::nullopt;
  }

  std::string_view rest_;
  std::vector<TextRun> runs_;
  std::vector<Font> fonts_;  // of the tags that are open
  bool bold_;
  int boldTags_ = 0;
};

}  // namespace

std::vector<TextRun> readMarkup(std::string_view markup, float size, Color color, bool bold) {
  return Reader(markup, size, color, bold).read();
}

// These two are enough for text between tags, since readMarkup() gives ">" and quotes no meaning
// there. For the value of an attribute they are not.
std::string escaped(std::string_view text) {
  std::string safe;
  for (char c : text) {
    if (c == '&') {
      safe += "&amp;";
    } else if (c == '<') {
      safe += "&lt;";
    } else {
      safe += c;
    }
  }
  return safe;
}

std::optional<Color> readColor(std::string_view text) {
  // The digits are taken as one number, so "#fff" is 0x000FFF and not white.
  if (text.starts_with('#')) return readNumber<Color>(text.substr(1), 16);
  if (text.starts_with("0x") || text.starts_with("0X")) return readNumber<Color>(text.substr(2), 16);
  return readNumber<Color>(text);
}
