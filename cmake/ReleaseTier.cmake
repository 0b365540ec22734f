# Ends the installation of a release. That has art for one tier of screens, so all screens belong to it.
set(table "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}/config/devices-categories.xml")
file(READ ${table} categories)
string(REGEX MATCH "<definition name=\"${CMAKE_INSTALL_COMPONENT}\"[^>]*>" category "${categories}")
file(WRITE ${table} "<screenDefinitions>${category}<resX min=\"0\" max=\"4000\"/></definition></screenDefinitions>\n")
