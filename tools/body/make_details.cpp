// Cuts the detail models from the skin: body_details BODY.txt PLACES.txt SKIN.bin OUTPUT_FOLDER
#include <iostream>

#include "description.h"
#include "detail_models.h"

int main(int count, char** arguments) try {
  if (count != 5)
    throw std::runtime_error("usage: body_details BODY.txt PLACES.txt SKIN.bin OUTPUT_FOLDER");
  Body body = ReadBody(arguments[1]);
  Atlas atlas(body, arguments[2]);
  atlas.DrawCourses();
  WriteDetailModels(arguments[4], Skin::Load(arguments[3]), ListParts(body, atlas), body, atlas);
} catch (const std::exception& error) {
  std::cerr << "body_details: " << error.what() << '\n';
  return 1;
}
