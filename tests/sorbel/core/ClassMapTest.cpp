/*
 * Maps classes to their names and looks them up again, with exact case and nullptr for an unknown
 * name.
 */
#include "sorbel/core/ClassMap.h"

#include "platform/runtime/Error.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

TEST(ClassMap, FindsClassesByNameAndRefusesASecondOfOneName) {
    ClassMap classes;
    classes.map<Record, List>();
    EXPECT_EQ(classes.getClassByName("Record"), &classOf<Record>());
    EXPECT_EQ(classes.getClassByName("record"), nullptr);
    try {
        // The name is already taken by the mapped Record, so the call must throw; reaching the
        // next line is the failure.
        classes.map(classOf<ClassMap>(), "Record");
        ADD_FAILURE();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "Tried to map class [class ClassMap] to already existing Record");
    }
    classes.unmap("Record");
    // Unmapping a name that is already gone must do nothing.
    classes.unmap("Record");
    EXPECT_EQ(classes.getClassByName("Record"), nullptr);
}
