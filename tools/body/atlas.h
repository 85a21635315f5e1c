#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>

#include "region.h"

// A meridian's code, its colours in both themes and its outer course in one or more parts.
struct Meridian {
  std::string code, light, dark;
  std::vector<std::vector<Vector>> course;
};

// Where all points and lines lie on the left side or in the middle, and which regions of the body
// they belong to. The head of assets/body/places.txt explains the words.
class Atlas {
 public:
  std::vector<std::string> points;  // Keys, in the order of the file.
  std::vector<Meridian> meridians;
  std::vector<std::pair<std::string, std::vector<std::string>>> bodyRegions;
  std::map<std::string, Vector> views;  // Of some points: the way to the eye.

  Atlas(const Body& body, const std::string& file);

  // Lays the meridians' courses on the skin, which takes a while.
  void DrawCourses();

  // A point, landmark or helping place. The beginning of a landmark's name is enough.
  const Vector& Find(const std::string& name) const;
  // The way from one place to another in cun, along and across a region.
  Measures Way(const std::string& region, const std::string& from, const std::string& to) const;

  // What contradicts the distances that the file states, and points that are hidden or too close.
  const std::vector<std::string>& Problems() const { return problems_; }

 private:
  const Body& body_;
  std::map<std::string, Vector> landmarks_, places_;
  std::map<std::string, std::unique_ptr<Region>> regions_;
  std::set<std::string> mayBeClose_, mayFaceSkin_;
  std::vector<std::string> problems_;
  // Checks and lines wait until all places are known.
  struct Course {
    std::string code;
    std::vector<Vector> through;
  };
  std::vector<Course> courses_;
  std::vector<std::function<void()>> checks_;

  void Statement(const std::string& text);
  void AddRegion(const std::string& text);
  void AddPlace(const std::string& name, const std::string& text);
  void AddCourse(const std::string& text);
  void AddView(const std::vector<std::string>& words);
  void AddBodyRegion(const std::string& text);
  std::vector<std::string> Range(const std::string& text) const;
  const Region& FindRegion(const std::string& name) const;
  Vector BesideNail(const std::string& corner) const;
  Measures Follow(const Region& region, Measures from, const std::string& clause,
                  const std::string& who) const;
  Measures Between(const Region& region, const std::string& way, double part) const;
  void CheckDistances(const std::string& text, double Measures::* which);
  void CheckPoints();
};

bool IsPoint(const std::string& name);

// A smooth curve on the skin through the given places, with a corner about every 5 mm.
std::vector<Vector> CurveOnSkin(const Body& body, const std::vector<Vector>& through);
