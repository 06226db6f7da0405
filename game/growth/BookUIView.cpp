/*
 * Puts together the panel of the book: soul bar, army gains, and in con_1 an overview of the four
 * books and the page of stars, one of which is visible at a time. Choosing a book sets the page
 * with showBook() and then swaps the two through showOverview(). Updates of the book or the
 * player's data run refresh(), which rewrites the numbers from the models. Both refresh() and
 * showOverview() end in teach(), so the tutorial's pointer follows what is on show.
 */
#include <cmath>

#include "engine/controls/Label.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/growth/BookDetailView.h"
#include "game/growth/GrowthQuestions.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/player/UserModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/GuidActionId.h"

namespace {

// The four books and the way that leads through them.
class BookOverView : public View {
  static constexpr auto UI_NAME = "UIBookOverView";
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_qinglongbutton);
  ELEMENT(Button, btn_baihubutton);
  ELEMENT(Button, btn_xuanwubutton);
  ELEMENT(Button, btn_zhuquebutton);

 public:
  explicit BookOverView(const std::function<void(const std::string& book)>& chosen) : View(UI_NAME) {
    con_1.add<Image>(pictureOf("book_zujian"));
    // Each button keeps its own copy of the callback, as the reference may not outlive the
    // constructor.
    for (const auto& [book, button] : books_) button->onTap([chosen, book = book] { chosen(book); });
  }

  void refresh() {
    for (const auto& [book, button] : books_) {
      const auto first = std::ranges::find(table<BookInfo>(), book, &BookInfo::bg);
      // A book opens as soon as its first star is the next to be lit: if that star has id 8, at
      // currentNowId 8 and not only at 9.
      button->enabled(first != table<BookInfo>().end() && first->id <= model<BookModel>().currentNowId);
    }
  }

 private:
  // Filled by its initialiser, after the buttons it points to, so the constructor's body can
  // already loop over it.
  const std::vector<std::pair<std::string, Button*>> books_ = {{"qinglong", &btn_qinglongbutton},
                                                               {"baihu", &btn_baihubutton},
                                                               {"xuanwu", &btn_xuanwubutton},
                                                               {"zhuque", &btn_zhuquebutton}};
};

// A chart of stars that are lit one after the other, for battle souls. All of them serve the whole army.
class BookUIView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIBook";
  ELEMENT(Node, con_1);
  ELEMENT(Node, img_zhanhun);
  ELEMENT(Node, img_jindutiaoh);
  ELEMENT(Label, lb_txt);
  ELEMENT(Button, btn_tianshuzlbutton);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txt3);
  ELEMENT(Label, lb_txt4);
  ELEMENT(Label, lb_txt5);
  ELEMENT(Label, lb_txt6);
  ELEMENT(Label, lb_txt7);
  ELEMENT(Label, lb_txt8);
  ELEMENT(Label, lb_txt9);
  ELEMENT(Label, lb_txt10);
  ELEMENT(Label, lb_txt11);
  ELEMENT(Label, lb_txt12);

 public:
  BookUIView() : UIPanelBase(UI_NAME) {
    setIconTip(img_zhanhun, "battleSoul");
    lb_txt.outline();
    for (const auto& [label, text] :
         std::initializer_list<std::pair<Label*, const char*>>{{&lb_txt1, "book_atk"},
                                                               {&lb_txt2, "book_mp"},
                                                               {&lb_txt3, "book_dfs"},
                                                               {&lb_txt4, "book_hp"},
                                                               {&lb_txt9, "book_1"},
                                                               {&lb_txt10, "book_2"},
                                                               {&lb_txt11, "book_3"},
                                                               {&lb_txt12, "book_4"}})
      label->text(lang(text));
    btn_tianshuzlbutton.onTap([this] { showOverview(true); });
    refresh();
    showOverview(model<BookModel>().currentNowId <= 1);  // who has lit none sees what awaits him
    on<BookDataUpdate>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });
    on<GuidListChanged>([this](auto&) { teach(); });
  }

 private:
  void close() override {
    // The panel stays open until the request to light a star has ended.
    if (!waiting<LightStar>()) UIPanelBase::close();
  }

  void refresh() {
    // The order of these names is the index into bookProperties. The labels follow another order:
    // lb_txt6 shows Magic, which is index 2.
    enum { Attack, Defence, Magic, Troops };
    const std::vector<int>& gains = model<BookModel>().bookProperties;
    for (const auto& [label, property] : std::initializer_list<std::pair<Label*, size_t>>{
             {&lb_txt5, Attack}, {&lb_txt6, Magic}, {&lb_txt7, Defence}, {&lb_txt8, Troops}})
      label->text(std::to_string(property < gains.size() ? gains[property] : 0));
    showSouls();
    teach();
  }

  void showSouls() {
    constexpr double BAR = 244, LEAST = 0.1;
    const int64_t souls = user().battleSoul;
    const BookInfo* next = model<BookModel>().nextStar();
    lb_txt.text(next ? std::to_string(souls) + "/" + std::to_string(next->battleSoul) : lang("book_full"));
    // The cast keeps the fraction, which a division of integers would drop.
    const double share = next ? static_cast<double>(souls) / next->battleSoul : 1;
    img_jindutiaoh.visible(share > 0);
    // 50 souls of 200 make a bar of 61. A share of 0.01 is raised to 0.1 and gives ceil(24.4) =
    // 25, so that a few souls can be seen, and more than the price stops at 244. With no souls the
    // bar is hidden.
    if (share > 0) img_jindutiaoh.width(static_cast<float>(std::ceil(BAR * std::clamp(share, LEAST, 1.))));
  }

  void showOverview(bool isShown) {
    overView.refresh();
    overView.visible(isShown);
    detailView.visible(!isShown);
    // Comes last because teach() asks which of the two views is visible.
    teach();
  }

  // ---- The lesson of the tutorial: the first book, then its first star

  void teach() {
    constexpr int LESSON = GuidActionId::LightBookStar;
    const BookInfo* next = model<BookModel>().nextStar();
    if (!model<GuideModel>().isRunning(LESSON)) return;
    if (overView.visible())
      openGuid(*this, *overView.find("btn_qinglongbutton"), lang("guidTianShu1"), LESSON);
    else if (next && user().battleSoul >= next->battleSoul)
      openGuid(*this, *detailView.find("btn_jihuobutton"), lang("guidTianShu2"), LESSON);
  }

  // Both views are made by these initialisers before the constructor's body runs, which it relies
  // on when it calls refresh() and showOverview().
  BookDetailView& detailView = con_1.add<BookDetailView>();
  BookOverView& overView = con_1.add<BookOverView>([this](const std::string& book) {
    detailView.showBook(book);
    showOverview(false);
  });
};

// The overview and the four books have one picture each, under the names that pictureOf() is given
// in the two views; "book_baihu" has the path "img/book_baihu.jpg".
std::vector<std::string> pages(const std::any&) {
  std::vector<std::string> pictures;
  for (const char* page : {"book_zujian", "book_zhuque", "book_qinglong", "book_baihu", "book_xuanwu"})
    pictures.push_back(img(page, std::string("img/") + page + ".jpg"));
  return pictures;
}

const ModuleSpec book =
    module<BookUIView>(BOOK, {.layouts = {"UIBook", "UIBookDetail", "UIBookOverView"}, .optional = pages});

}  // namespace
