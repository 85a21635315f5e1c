#pragma once
#include <functional>
#include <string>
#include <vector>

// A measurement runs several times, each in a process of its own, and reports its figures by name.
// Each file here lists its own: const Measurement measurement("notes", MeasureNotes);
namespace measuring {

struct Measurement {
  Measurement(const std::string& name, void (*measure)(), int runs = 5);
};
void Report(const std::string& figure, double value);  // "a full layout, ms"

double Now();            // ms since the process began
double ProcessorTime();  // ms, of all its threads
double MemoryInUse();    // MB
double TimeOf(const std::function<void()>& work);
double Median(std::vector<double> values);
double MedianOf(int count, const std::function<void()>& work);  // the typical time of one of many

}  // namespace measuring
