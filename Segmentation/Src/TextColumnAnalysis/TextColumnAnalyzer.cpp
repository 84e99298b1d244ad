#include "TextColumnAnalysis/TextColumnAnalyzer.h"
