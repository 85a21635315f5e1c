/*
 * Turns a text description into a Body. Reader takes one statement at a time: a word starts
 * something new, and rows of numbers go to whatever the last word opened. Frames, groups and
 * shapes are state that later statements lean on, so the order of the text matters. Solids enter
 * the body as they are finished, but drawings and marks are kept back until the whole text is
 * read, because Draw and Touch must find the skin of the complete forms. Curve smooths the rows of
 * drawings and tubes.
 */
#include "description.h"

#include <fstream>
#include <map>
#include <numbers>
#include <optional>
#include <sstream>
#include <stdexcept>

namespace {

using Row = std::array<double, 4>;

struct Drawing {
  std::string name, view;
  Frame frame;
  std::vector<Row> rows;  // Two coordinates, half width, and height or strength.
  bool isTone = false;
  double red = 0, light = 0;
};

struct Mark {
  std::string name, view;
  Frame frame;
  double a = 0, b = 0;
};

// A place seen along an axis of its frame.
std::array<double, 2> Seen(const std::string& view, const Vector& local) {
  if (view == "front" || view == "back") return {local.x, local.y};
  if (view == "lateral" || view == "medial") return {local.z, local.y};
  return {local.x, local.z};
}

// A loft with its drawings and marks, in units of length and half width.
struct Shape {
  // Nothing here is placed until UseStatement scales a copy and puts it in the current frame.
  std::vector<Loft::Section> sections;
  std::vector<Drawing> drawings;
  std::vector<Mark> marks;
};

// A smooth curve through rows that may turn back on itself.
std::vector<Row> Curve(const std::vector<Row>& rows, int steps, bool inSpace) {
  if (rows.size() < 2) return rows;
  std::vector<std::array<double, 5>> placed;
  double way = 0;
  for (size_t i = 0; i < rows.size(); i++) {
    auto [a, b, c, d] = rows[i];
    if (i > 0) {
      auto& last = rows[i - 1];
      // Repeated rows still move on by a tiny amount, so that the spline's parameter keeps
      // growing. The third number counts as a coordinate for tubes, but is a half width in
      // drawings.
      way += std::max(1e-6, std::hypot(a - last[0], b - last[1], inSpace ? c - last[2] : 0));
    }
    placed.push_back({way, a, b, c, d});
  }
  std::vector<Row> curve;
  for (auto& [at, a, b, c, d] : Spline(placed, steps)) curve.push_back({a, b, c, d});
  return curve;
}

// A place on the skin seen along an axis of a frame: "front 3 120" starts in the flesh at lateral
// 3, along 120 and leaves it forwards. "round 90 40" leaves the axis at 40 towards the lateral
// side.
Vector Touch(const Body& body, const Frame& frame, const std::string& view, double a, double b,
             const std::string& who) {
  Vector from, way;
  if (view == "front" || view == "back") {
    from = {a, b, 0};
    way = {0, 0, view == "front" ? 1 : -1};
  } else if (view == "lateral" || view == "medial") {
    from = {0, b, a};
    way = {view == "lateral" ? 1 : -1, 0, 0};
  } else if (view == "top" || view == "bottom") {
    from = {a, 0, b};
    way = {0, view == "top" ? 1 : -1, 0};
  } else if (view == "round") {
    // 0 degrees points forwards and 90 to the lateral side, as sine and cosine then give 1 for x
    // and 0 for z.
    double angle = a * std::numbers::pi / 180;
    from = {0, b, 0};
    way = {std::sin(angle), 0, std::cos(angle)};
  } else {
    throw std::runtime_error(who + ": no view " + view);
  }
  return body.Leave(frame.Out(from), frame.Direction(way), who);
}

// Touches the skin at close steps along the smoothed rows and leaves a dab at each. Takes the
// drawing by value because the mirrored rows are added to it.
Stroke Draw(const Body& body, Drawing drawing) {
  auto& rows = drawing.rows;
  bool startsInTheMiddle = drawing.frame.origin.x == 0 && drawing.view != "round" &&
                           rows.size() > 1 && rows[0][0] == 0 && rows[1][0] > 0;
  if (startsInTheMiddle) {  // It runs on to the other side.
    // The middle row is left out of the copy so that it isn't doubled: rows at 0, 1, 2 become -2,
    // -1, 0, 1, 2.
    std::vector<Row> mirrored(rows.rbegin(), rows.rend() - 1);
    for (auto& row : mirrored) row[0] *= -1;
    rows.insert(rows.begin(), mirrored.begin(), mirrored.end());
  }

  double narrowest = 1e9, way = 0;
  for (size_t i = 0; i < rows.size(); i++) {
    narrowest = std::min(narrowest, rows[i][2]);
    if (i == 0) continue;
    double across = rows[i][0] - rows[i - 1][0];
    if (drawing.view == "round") across *= 0.1;  // A degree of a limb is about a millimetre.
    way += std::hypot(across, rows[i][1] - rows[i - 1][1]);
  }
  Stroke stroke{.red = drawing.red, .light = drawing.light};
  double innermost = 1e9;
  // Dabs must overlap even where the line is narrowest, hence steps of about 0.3 of that half
  // width: a way of 5 at 0.5 asks for 33 + 4 = 37 steps.
  for (auto& [a, b, width, height] : Curve(rows, int(way / (0.3 * narrowest)) + 4, false)) {
    Vector at = Touch(body, drawing.frame, drawing.view, a, b, drawing.name);
    stroke.dabs.push_back({at, width, height});
    stroke.box.Add(at, width);
    innermost = std::min(innermost, at.x);
    // Taken from the strengths as written, before they are shared out among the dabs below.
    if (drawing.isTone) stroke.sharpness = std::max(stroke.sharpness, height);
  }
  // A stroke that touches the middle already covers both sides there, and adding its mirror image
  // would count it twice.
  stroke.bothSides = innermost > 0.1;

  size_t count = stroke.dabs.size();  // Each dab stands for its share of the way.
  // A single dab keeps its full height, which is what a knob needs.
  if (count < 2) return stroke;
  std::vector<double> share(count);
  for (size_t i = 1; i < count; i++) {
    double half = glm::length(stroke.dabs[i].at - stroke.dabs[i - 1].at) / 2;
    share[i - 1] += half;
    share[i] += half;
  }
  // 0.914 is the area under a dab's profile of half width 1 and height 1, 32/35. Dividing by it
  // makes overlapping dabs add up to the height in the rows: at width 0.5 and spacing 0.15 a dab
  // carries 0.15 / 0.457, about a third.
  for (size_t i = 0; i < count; i++)
    stroke.dabs[i].height *= share[i] / (0.914 * stroke.dabs[i].width);
  return stroke;
}

class Reader {
 public:
  explicit Reader(const std::string& file) : file_(file), in_(file) {
    if (!in_) throw std::runtime_error("cannot open " + file);
  }

  Body Read() {
    std::string line;
    for (int number = 1; std::getline(in_, line); number++) {
      std::istringstream pieces(line.substr(0, line.find('#')));
      for (std::string piece; std::getline(pieces, piece, '|');) {
        words_ = std::istringstream(piece);
        if (Statement()) continue;
        throw std::runtime_error(file_ + ':' + std::to_string(number) + ": " + piece);
      }
    }
    // The last loft or tube has no statement after it to close it, and must be in the body before
    // anything is drawn on it.
    FinishSolid();
    // Later drawings lie on the relief of earlier ones.
    for (auto& drawing : drawings_)
      (drawing.isTone ? body_.tones : body_.relief).push_back(Draw(body_, drawing));
    for (auto& mark : marks_)
      body_.landmarks.push_back(
          {mark.name, Touch(body_, mark.frame, mark.view, mark.a, mark.b, mark.name)});
    return std::move(body_);
  }

 private:
  std::string file_;
  std::ifstream in_;
  std::istringstream words_;
  Body body_;
  Frame frame_;
  std::map<std::string, Frame> frames_{{"body", {}}};
  std::map<std::string, Shape> shapes_;
  // A map keeps its elements in place, so the pointer outlives later additions to shapes_.
  Shape* shape_ = nullptr;  // What follows belongs to it, until the next frame or group.
  std::vector<Drawing> drawings_;
  std::vector<Mark> marks_;
  // Kept in body coordinates, so that a mark in another frame can use them.
  std::map<std::string, Vector> balls_;  // Their centres.

  enum class Rows { None, Loft, Tube, Shape, Drawing, Hairline };
  Rows rowsOf_ = Rows::None;
  std::vector<Loft::Section> sections_;
  std::vector<Tube::Ring> rings_;
  double blend_ = 0, lowerRounding_ = 0, upperRounding_ = 0;

  // One statement or row of numbers; false if it can't be understood.
  bool Statement() {
    std::string word, name;
    if (!(words_ >> word)) return true;
    // A row leaves rowsOf_ as it is; any other word closes the open rows first, so later numbers
    // need a new opening statement.
    if (std::isdigit(word[0]) || word[0] == '-' || word[0] == '.') return Numbers(std::stod(word));
    FinishSolid();
    if (word == "mark" || word == "knob") return MarkStatement(word == "knob");
    if (word == "hair") return HairStatement();
    if (word == "bare") return BareStatement();
    if (word == "fine") return FineStatement();
    // The four words above take no name. For group, loft and tube a name must stand here but goes
    // unused.
    if (!(words_ >> name)) return false;
    if (word == "frame") return FrameStatement(name);
    if (word == "group") return GroupStatement();
    if (word == "loft") return LoftStatement();
    if (word == "tube") return rowsOf_ = Rows::Tube, bool(words_ >> blend_);
    if (word == "ball") return BallStatement(name);
    if (word == "shape") return shape_ = &shapes_[name], rowsOf_ = Rows::Shape, true;
    if (word == "use") return UseStatement(name);
    if (word == "line" || word == "tone") return DrawingStatement(name, word == "tone");
    return false;
  }

  bool Get(Vector& vector) { return bool(words_ >> vector.x >> vector.y >> vector.z); }

  bool Numbers(double first) {
    std::vector<double> numbers{first};
    for (double number; words_ >> number;) numbers.push_back(number);
    if (rowsOf_ == Rows::Loft || rowsOf_ == Rows::Shape) {
      if (numbers.size() != 7 && numbers.size() != 8) return false;
      auto& n = numbers;
      auto& sections = rowsOf_ == Rows::Loft ? sections_ : shape_->sections;
      // With seven numbers the last one serves front and back squareness alike.
      sections.push_back({n[0], n[1], n[2], n[3], n[4], n[5], n[6], n.back()});
      return true;
    }
    if (rowsOf_ == Rows::Hairline && numbers.size() == 2) {
      body_.hair.line.push_back({numbers[0], numbers[1]});
      return true;
    }
    if (numbers.size() != 4 || rowsOf_ == Rows::None) return false;
    auto& rows =
        rowsOf_ == Rows::Tube ? rings_ : (shape_ ? shape_->drawings : drawings_).back().rows;
    rows.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
    return true;
  }

  // A group must have been opened before, as the solid joins the latest one.
  void Add(std::unique_ptr<Solid> solid, double blend, const Frame& frame) {
    solid->blend = blend;
    solid->frame = frame;
    body_.groups.back().solids.push_back(std::move(solid));
  }

  // The rows of a loft or tube follow its name, so it is made when the next statement begins.
  void FinishSolid() {
    // Runs before the next statement is carried out, so frame_ and blend_ are still those the
    // solid was named with.
    if (rowsOf_ == Rows::Loft)
      Add(std::make_unique<Loft>(sections_, lowerRounding_, upperRounding_), blend_, frame_);
    if (rowsOf_ == Rows::Tube)
      Add(std::make_unique<Tube>(Curve(rings_, 20 * int(rings_.size() - 1), true)), blend_, frame_);
    sections_.clear();
    rings_.clear();
    rowsOf_ = Rows::None;
  }

  bool FrameStatement(const std::string& name) {
    // With a parent the frame is defined first; the name alone just returns to it. Either way it
    // becomes the current one.
    if (std::string parent; words_ >> parent) {
      Vector origin, along, lateral;
      if (!frames_.count(parent) || !Get(origin) || !Get(along) || !Get(lateral)) return false;
      const Frame& from = frames_[parent];
      Frame frame;
      frame.origin = from.Out(origin);
      frame.along = Unit(from.Direction(along));
      lateral = from.Direction(lateral);
      frame.lateral = Unit(lateral - frame.along * glm::dot(lateral, frame.along));
      frame.forward = glm::cross(frame.lateral, frame.along);
      // Flips forward where its y and z sum to less than 0, as on a limb that hangs down: along
      // (0, -1, 0) and lateral (1, 0, 0) give (0, 0, -1), which is turned to (0, 0, 1).
      if (frame.forward.z + frame.forward.y < 0) frame.forward = -frame.forward;
      frames_[name] = frame;
    }
    if (!frames_.count(name)) return false;
    frame_ = frames_[name];
    shape_ = nullptr;
    return true;
  }

  bool GroupStatement() {
    Body::Group group;
    if (!(words_ >> group.blend)) return false;
    words_ >> group.across;
    body_.groups.push_back(std::move(group));
    shape_ = nullptr;
    return true;
  }

  bool LoftStatement() {
    if (!(words_ >> blend_ >> lowerRounding_)) return false;
    if (!(words_ >> upperRounding_)) upperRounding_ = lowerRounding_;
    rowsOf_ = Rows::Loft;
    return true;
  }

  bool BallStatement(const std::string& name) {
    Vector at, halfAxes, turn{0};
    double blend, squareness;
    if (!(words_ >> blend) || !Get(at) || !Get(halfAxes) || !(words_ >> squareness)) return false;
    // The turn may be left out; resetting it drops whatever a broken-off read left behind.
    if (!Get(turn)) turn = Vector(0);
    balls_[name] = frame_.Out(at);
    Frame own;
    // Turns two axes in their common plane: 90 degrees brings a to b and b to -a. The three turns
    // build on one another, so their order counts.
    auto spin = [](double degrees, Vector& a, Vector& b) {
      double cosine = std::cos(glm::radians(degrees)), sine = std::sin(glm::radians(degrees));
      Vector turned = a * cosine + b * sine;
      b = b * cosine - a * sine;
      a = turned;
    };
    spin(turn.x, own.along, own.forward);
    spin(turn.y, own.forward, own.lateral);
    spin(turn.z, own.lateral, own.along);
    Add(std::make_unique<Ball>(halfAxes, squareness), blend,
        {frame_.Out(at), frame_.Direction(own.lateral), frame_.Direction(own.along),
         frame_.Direction(own.forward)});
    return true;
  }

  bool UseStatement(const std::string& name) {
    std::string as;
    double blend, length, radius;
    if (!shapes_.count(name) || !(words_ >> as >> blend >> length >> radius)) return false;
    const Shape& shape = shapes_[name];
    // A copy, so that the shape can be used again at another size.
    for (Drawing drawing : shape.drawings) {
      for (auto& [a, b, width, height] : drawing.rows) {
        a *= radius;
        b *= length;
        width *= radius;
        // A tone's strength is no length and doesn't grow with the shape.
        if (!drawing.isTone) height *= radius;
      }
      drawing.name = as + ' ' + drawing.name;
      drawing.frame = frame_;
      drawings_.push_back(drawing);
    }
    for (auto& mark : shape.marks)
      marks_.push_back({as + ' ' + mark.name, mark.view, frame_, mark.a * radius, mark.b * length});
    auto sections = shape.sections;
    for (auto& [at, lateral, medial, front, back, widest, squareFront, squareBack] : sections) {
      // At length 20 and radius 3, a section at 0.5 lands at 10 and a front of 1.1 becomes 3.3.
      at *= length;
      for (double* measure : {&lateral, &medial, &front, &back, &widest}) *measure *= radius;
    }
    Add(std::make_unique<Loft>(sections, 0.75 * radius, 0.75 * radius), blend, frame_);
    return true;
  }

  bool DrawingStatement(const std::string& name, bool isTone) {
    Drawing drawing{.name = name, .frame = frame_, .isTone = isTone};
    if (!(words_ >> drawing.view)) return false;
    if (isTone && !(words_ >> drawing.red >> drawing.light)) return false;
    (shape_ ? shape_->drawings : drawings_).push_back(drawing);
    rowsOf_ = Rows::Drawing;
    return true;
  }

  bool HairStatement() {
    body_.hair.frame = frame_;
    rowsOf_ = Rows::Hairline;
    return Get(body_.hair.colour) && words_ >> body_.hair.thickness >> body_.hair.edge;
  }

  bool BareStatement() {
    Vector at, halfAxes;
    if (!Get(at) || !Get(halfAxes)) return false;
    Frame frame = frame_;
    frame.origin = frame_.Out(at);
    body_.hair.bare.push_back({frame, halfAxes});
    return true;
  }

  bool FineStatement() {
    Body::FineArea area;
    if (!Get(area.centre) || !(words_ >> area.radius >> area.edge)) return false;
    area.centre = frame_.Out(area.centre);
    body_.fineAreas.push_back(area);
    return true;
  }

  // Coordinates count from a form if one is named, so that landmarks move with the forms. A knob is
  // a landmark with a form of its own.
  bool MarkStatement(bool isKnob) {
    Mark mark{.frame = frame_};
    std::string first;
    if (!(words_ >> mark.view >> first)) return false;
    std::array<double, 2> from{0, 0};
    // A letter first means a form's name, and the number after it is then an offset: a form at 3
    // and a 0.5 give 3.5.
    if (std::isalpha(first[0])) {
      auto place = FormPlace(mark.view, first);
      if (!place || !(words_ >> first)) return false;
      from = *place;
    }
    mark.a = from[0] + std::stod(first);
    double width, height;
    if (!(words_ >> mark.b) || (isKnob && !(words_ >> width >> height))) return false;
    mark.b += from[1];
    // The name is the rest of the statement and may hold spaces.
    if (!std::getline(words_ >> std::ws, mark.name)) return false;
    (shape_ ? shape_->marks : marks_).push_back(mark);
    // One row makes one dab, so the form rises at the mark's own coordinates.
    if (isKnob)
      drawings_.push_back({mark.name, mark.view, frame_, {{mark.a, mark.b, width, height}}});
    return true;
  }

  // The centre of a ball, or where a line drawn in the same view is strongest.
  std::optional<std::array<double, 2>> FormPlace(const std::string& view, const std::string& form) {
    if (auto ball = balls_.find(form); ball != balls_.end())
      return Seen(view, frame_.In(ball->second));
    auto& drawings = shape_ ? shape_->drawings : drawings_;
    // Searches backwards, so the latest line of that name wins; inside a shape only its own
    // drawings count.
    for (auto drawing = drawings.rbegin(); drawing != drawings.rend(); ++drawing) {
      if (drawing->name != form || drawing->view != view) continue;
      auto weaker = [](const Row& a, const Row& b) { return std::abs(a[3]) < std::abs(b[3]); };
      auto& row = *std::max_element(drawing->rows.begin(), drawing->rows.end(), weaker);
      return std::array{row[0], row[1]};
    }
    return {};
  }
};

}  // namespace

Body ReadBody(const std::string& file) { return Reader(file).Read(); }
