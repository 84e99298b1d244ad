#include "TableGrid/Structure/TableStructure.h"

#include <gtest/gtest.h>

using namespace Velmora;
