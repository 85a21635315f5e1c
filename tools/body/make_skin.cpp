// Makes the skin from its description: body_skin BODY.txt SKIN.bin
#include <iostream>

#include "description.h"
#include "skin.h"

// The function try block covers the whole of main, so each failure ends with a message and exit
// code 1.
int main(int count, char** arguments) try {
  if (count != 3) throw std::runtime_error("usage: body_skin BODY.txt SKIN.bin");
  Body body = ReadBody(arguments[1]);
  // The constructor throws on a folded or open skin, so Save never writes one.
  Skin skin(body, MakeHalfMesh(body));
  skin.Save(arguments[2]);
  std::cout << "skin: " << skin.vertices.size() << " vertices, " << skin.fine.size() / 3 << ", "
            << skin.coarse.size() / 3 << " and " << skin.collider.size() / 3 << " triangles\n";
} catch (const std::exception& error) {
  std::cerr << "body_skin: " << error.what() << '\n';
  return 1;
}
