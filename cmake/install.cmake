# What "cmake --install" installs. ./package makes a Debian package of each component.
set(CMAKE_INSTALL_DEFAULT_COMPONENT_NAME acupuncture-viewer)
# This list of what was installed is made here, else "sudo cmake --install" would leave one that is root's.
file(TOUCH ${CMAKE_BINARY_DIR}/install_manifest.txt)

install(TARGETS acupuncture-viewer DESTINATION bin)
install(DIRECTORY ${CMAKE_BINARY_DIR}/data/assets ${CMAKE_BINARY_DIR}/data/content
  DESTINATION lib/acupuncture-viewer)
install(FILES ${CMAKE_BINARY_DIR}/data/assets/icon.png
  DESTINATION share/icons/hicolor/256x256/apps RENAME acupuncture-viewer.png)
install(FILES licences.md DESTINATION share/doc/acupuncture-viewer)
foreach(package IN ITEMS fonts-inter fonts-wqy-microhei fonts-droid-fallback fonts-symbola
    fonts-material-design-icons-iconfont libglm-dev nlohmann-json3-dev)
  install(FILES /usr/share/doc/${package}/copyright DESTINATION share/doc/acupuncture-viewer
    RENAME ${package}.txt OPTIONAL)
endforeach()
# The entry names the program with its folder, for the desktop may not look for programs there.
install(FILES assets/acupuncture-viewer.desktop DESTINATION share/applications)
install(CODE "
  get_filename_component(PROGRAM \"\${CMAKE_INSTALL_PREFIX}/bin/acupuncture-viewer\" ABSOLUTE)
  configure_file(\"${CMAKE_SOURCE_DIR}/assets/acupuncture-viewer.desktop\"
    \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/share/applications/acupuncture-viewer.desktop\" @ONLY)")

install(TARGETS acupuncture-server DESTINATION bin COMPONENT acupuncture-server OPTIONAL)
install(FILES /usr/share/doc/nlohmann-json3-dev/copyright DESTINATION share/doc/acupuncture-server
  RENAME nlohmann-json3-dev.txt COMPONENT acupuncture-server OPTIONAL)
