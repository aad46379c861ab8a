/*
 * Checks nodes, their hooks, prefabs and singletons through small components made for the purpose.
 * Teller writes its hooks into the shared string told, and a test drains that with Told() after
 * each step, so a check covers what happened since the last one. Prefabs come from a map in memory
 * that Files() hands to the reader, so it has to run before Check or Instantiate. TearDown empties
 * the scene for the next test.
 */
#include "engine/node.h"

#include <gtest/gtest.h>

#include "engine/prefab.h"
#include "engine/singleton.h"

namespace {
std::string told;

class Teller : public Component {
 public:
  void OnCreated() override { Tell("created"); }
  void OnFirstFrame() override { Tell("first"); }
  void OnShown() override { Tell("shown"); }
  void OnHidden() override { Tell("hidden"); }
  void OnDestroyed() override { Tell("destroyed"); }
  void Tell(const std::string& what) { told += node->name + " " + what + "; "; }
};

class Panel : public Component {
 public:
  Handle<Node> title;
  // Filled from the children cells0 and cells1, in that order. An empty list is no fault: Check on
  // the Bad prefab complains of the title but not of these.
  std::vector<Handle<Node>> cells;
  // A Maybe may stay without a child. The window has no tip, and Check still finds nothing.
  Maybe<Node> tip;
  Handle<Panel> owner;
  float width = 0;
  Color tint;
  int chosen = -1, closed = 0;
  Operation click;

  void Select(int index) { chosen = index; }
  void Close() { ++closed; }
  FIELDS(title, cells, tip, width, tint)
  OPERATIONS(Select, Close)
};

class Cell : public Component {
 public:
  // Neither lies within the cell itself: they are found in the window around it, and a copy of the
  // cell keeps pointing at the same two.
  Handle<Panel> panel;
  Handle<Node> frame;
  Operation click;
  FIELDS(panel, frame, click)
};

COMPONENT(Teller, "teller");
COMPONENT(Panel, "panel");
COMPONENT(Cell, "cell");

class Counter : public Singleton<Counter> {
 public:
  int inits = 0;
  void OnInit() override { ++inits; }
};

class NodeTest : public ::testing::Test {
 protected:
  void SetUp() override { told.clear(); }
  void TearDown() override {
    SceneTree::Clear();
    // The singleton test leaves the program quitting. Without this, Counter::Instance() would go
    // on returning null.
    EndQuitting();
  }
  void Files(std::map<std::string, std::string> files) {
    // The reader is kept beyond this call, so it holds the map by value.
    Prefab::SetReader([files](const std::string& path) -> std::optional<std::string> {
      auto found = files.find(path);
      return found == files.end() ? std::nullopt : std::optional(found->second);
    });
  }
  std::string Told() { return std::exchange(told, ""); }
};

TEST_F(NodeTest, HooksRunOnceAndOnlyOnRealChanges) {
  Node* parent = Node::Create("p");
  Node* child = Node::Create("c", parent);
  child->Add<Teller>();
  EXPECT_EQ(Told(), "c created; c shown; ");
  SceneTree::Update();
  SceneTree::Update();
  EXPECT_EQ(Told(), "c first; ");
  child->SetActive(true);
  EXPECT_EQ(Told(), "");
  // The child is hidden with its parent and then switched off itself, which tells nothing new.
  // That is why showing the parent again does not show it.
  parent->SetActive(false);
  child->SetActive(false);
  parent->SetActive(true);
  EXPECT_EQ(Told(), "c hidden; ");
  child->SetActive(true);
  EXPECT_EQ(Told(), "c shown; ");
  parent->Destroy();
  EXPECT_EQ(Told(), "c hidden; c destroyed; ");
}

TEST_F(NodeTest, DestroyedIsAbsentAtOnceAndMayBeAskedAgain) {
  struct Owner : Component {
    // Asks for the destruction that is already under way, which must neither recurse nor tell
    // twice.
    void OnDestroyed() override { node->Destroy(); }
  };
  Node* parent = Node::Create("p");
  Handle<Node> first = Node::Create("first", parent);
  Handle<Owner> owner = first->Add<Owner>();
  Node* second = Node::Create("second", parent);
  first->Destroy();
  EXPECT_FALSE(first);
  EXPECT_FALSE(owner);
  EXPECT_EQ(parent->Child(0), second);
  EXPECT_THROW(first->SetActive(true), std::runtime_error);
}

TEST_F(NodeTest, PrefabsBindNestAndCopy) {
  Files(
      {{"Prefabs/GUI/Parts/Cell", R"x(<cell size="100 60" click="Select(2)"><node name="label" slot="node"/></cell>)x"},
       {"Prefabs/GUI/Window", R"(<panel size="400 300" width="12.5" tint="#ff000080">
              <node name="title" anchor="0 1" at="10 -20"/>
              <cell name="cells0" from="Parts/Cell"> <node name="caption"/> </cell>
              <cell name="cells1" from="Parts/Cell" active="0"/>
              <node name="frame"/>
            </panel>)"}});
  EXPECT_TRUE(Prefab::Check("Prefabs/GUI/Window").empty());
  Node* window = Prefab::Instantiate("Prefabs/GUI/Window", nullptr);
  auto* panel = window->Get<Panel>();
  // The anchor 0 1 is the upper left corner, (-200, 150) from the middle of a panel of 400 by 300.
  // Adding 10 and -20 gives (-190, 130).
  EXPECT_EQ(panel->title->position, (Vec3{-190, 130, 0}));
  EXPECT_EQ(panel->width, 12.5f);
  EXPECT_EQ(panel->tint.r, 1);
  ASSERT_EQ(panel->cells.size(), 2u);
  EXPECT_TRUE(panel->cells[0]->Child("caption"));
  // The caption takes the place of the label, whose slot is "node", instead of joining it.
  EXPECT_EQ(panel->cells[0]->ChildCount(), 1);
  EXPECT_EQ(window->space, Space::Interface);

  Node* copy = Prefab::Copy(panel->cells[1]);
  // The cell was made with active="0", but its copy is shown.
  EXPECT_TRUE(copy->IsActive());
  auto* cell = copy->Get<Cell>();
  EXPECT_EQ(cell->frame.Get(), window->Child("frame"));
  EXPECT_EQ(cell->panel.Get(), panel);
  cell->click();
  // The text Select(2) in the cell's prefab was bound to the panel above it, and the copy still
  // calls that one.
  EXPECT_EQ(panel->chosen, 2);
}

TEST_F(NodeTest, FaultsOfPrefabsHaveAPlace) {
  Files({{"Prefabs/GUI/Bad", "<panel widht=\"3\">\n  <Unknown/>\n</panel>"}});
  auto faults = Prefab::Check("Prefabs/GUI/Bad");
  ASSERT_EQ(faults.size(), 3u);
  EXPECT_EQ(faults[0].place, "Prefabs/GUI/Bad.xml:2:4");
  EXPECT_EQ(faults[0].text, "unknown component Unknown");
  EXPECT_EQ(faults[1].text.substr(0, 14), "no child title");
  EXPECT_EQ(faults[2].text, "nothing here has a field widht");
}

TEST_F(NodeTest, SingletonIsFoundOrMadeOnceAndAbsentWhileQuitting) {
  Counter* made = Counter::Instance();
  EXPECT_EQ(made->node->name.substr(0, 12), "(singleton) ");
  EXPECT_EQ(Counter::Instance()->inits, 1);
  made->node->Destroy();
  // One that stands in the scene is found, so no second is made and OnInit has run once.
  auto* placed = Node::Create("placed")->Add<Counter>();
  EXPECT_EQ(Counter::Instance(), placed);
  EXPECT_EQ(placed->inits, 1);
  BeginQuitting();
  EXPECT_EQ(Counter::Instance(), nullptr);
}
}  // namespace
