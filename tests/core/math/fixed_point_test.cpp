/*
 * The arithmetic of LFloat, a 64-bit count of millionths, is pinned down to the last digit, and
 * with it the tables, vectors, curves, rectangles, quaternions and random numbers built on it.
 * Expected values are mostly raw counts, since a result that is off by one millionth is already a
 * different result. Tolerances appear only where a tangent or an angle in degrees is compared with
 * its ideal value. The test of the random numbers works on the shared generator LRandom::_i and
 * puts it back at its end.
 */
#include <cmath>

#include "core/math/bezier.h"
#include "core/math/lmath.h"
#include "core/math/lquaternion.h"
#include "core/math/lrandom.h"

namespace {
LFloat Raw(int64_t millionths) { return LFloat::Raw(millionths); }
}  // namespace

TEST(FixedPoint, RoundsTowardZeroWrapsAndNeverFails) {
  EXPECT_EQ(1.5_lf * 2.25_lf, 3.375_lf);
  // The product is half a millionth below zero and becomes 0; rounding down would give -1
  // millionth.
  EXPECT_EQ(Raw(-1) * 0.5_lf, 0);
  EXPECT_EQ(LFloat(-1) / LFloat(3), Raw(-333'333));
  EXPECT_EQ(7 / LFloat(2), 3.5_lf);
  // The raw product 9'229'444'000'000'000'000 exceeds 2^63 - 1, so 2^64 is lost from it before the
  // division by a million. The next line overflows in the same way when the dividend is scaled up.
  EXPECT_EQ(LFloat(3038) * LFloat(3038), Raw(-9'217'300'073'709));
  EXPECT_EQ(LFloat(9'223'373) / LFloat(1), Raw(-9'223'371'073'709));
  // Division by zero yields 0 for each kind of operand, where plain integers would have no defined
  // result.
  EXPECT_EQ(LFloat(5) / LFloat(0), 0);
  EXPECT_EQ(LFloat(5) / 0, 0);
  EXPECT_EQ(7L / LFloat(0), 0);
  // The true quotient is 2^63, one more than fits, and wraps back to the minimum. In plain C++
  // this division of integers is undefined.
  EXPECT_EQ(LFloat::MinValue / -1, LFloat::MinValue);
  EXPECT_EQ(LFloat::MinValue / Raw(-1), 0);  // the scaling wraps to 0 first
  EXPECT_EQ(-LFloat::MinValue, LFloat::MinValue);

  EXPECT_EQ((-1.5_lf).ToInt(), -1);
  EXPECT_EQ((-1.5_lf).Floor(), -2);
  EXPECT_EQ(LFloat(-2).Floor(), -2);
  EXPECT_EQ((-1.5_lf).Ceil(), -1);
  EXPECT_EQ(Raw(2'000'001).Ceil(), 3);
  // A half isn't enough to go up, so 1.5 gives 1; one millionth beyond the half, -0.500001 goes to
  // -1.
  EXPECT_EQ(LMath::Round(1.5_lf), 1);
  EXPECT_EQ(LMath::Round(Raw(-500'001)), -1);
  EXPECT_EQ(int16_t(LFloat(40'000)), -25'536);
}

TEST(FixedPoint, FloatsEnterInSinglePrecision) {
  // The float nearest to 16.7 is about 16.70000076. Times a million in single precision, where
  // neighbours are 1 apart at this size, that is 16'700'001; the double below keeps 16.7.
  EXPECT_EQ(LFloat(16.7f), Raw(16'700'001));
  EXPECT_EQ(LFloat(0.7f), 0.7_lf);
  EXPECT_EQ(LFloat(16.7), 16.7_lf);
  EXPECT_EQ(LFloat(NAN), 0);
  EXPECT_EQ(LFloat(-INFINITY), LFloat::MinValue);
  EXPECT_EQ(LFloat(0.1).ToFloat(), 0.1f);
}

TEST(FixedPoint, SquareRootsAreExactFloors) {
  auto check = [](uint64_t n) {
    // The squares need 128 bits: for the largest root, 2^32 - 1, the square of root + 1 is 2^64.
    unsigned __int128 root = FloorSqrt(n);
    ASSERT_TRUE(root * root <= n && (root + 1) * (root + 1) > n) << n;
  };
  for (uint64_t n = 0; n < 70'000; n++) check(n);
  // Roots grow by a quarter each time, and the + 1 keeps the small ones moving. Perfect squares
  // and their neighbours are the numbers at which the floor changes.
  for (uint64_t root = 1; root <= UINT32_MAX; root = root * 5 / 4 + 1)
    for (uint64_t n : {root * root - 1, root * root, root * root + 1}) check(n);
  check(UINT64_MAX);
  // The root is taken of the raw value times a million: the floor of the root of 2'000'000'000'000
  // is 1'414'213.
  EXPECT_EQ(LMath::Sqrt(LFloat(2)), Raw(1'414'213));
  EXPECT_EQ(LMath::Sqrt(LFloat(-2)), 0);
}

// The rules of the tables in the machine's own floating point: an independent judge of every entry.
TEST(FixedPoint, TablesHoldTheirRules) {
  constexpr float pi = 3.14159265358979323846f;
  // The value passes through single precision and is then cut, not rounded. An exact 0.7 becomes
  // 0.699999988 as a float and thus the entry 699'999.
  auto entry = [](double exact) { return int(double(float(exact)) * 1e6); };
  for (int i = 0; i <= 7200; i++) {
    // 7200 steps make a full turn, each 0.05 degrees; both ends are stored, so there are 7201
    // entries.
    double angle = float(i * 2 * double(pi) / 7200);
    ASSERT_EQ(LUTSin::table[i], entry(std::sin(angle))) << i;
    ASSERT_EQ(LUTCos::table[i], entry(std::cos(angle))) << i;
  }
  for (int i = 0; i <= 4000; i++) {
    double s = float((i - 2000) / 2000.0);
    ASSERT_EQ(LUTAsin::table[i], entry(std::asin(s))) << i;
    ASSERT_EQ(LUTAcos::table[i], entry(std::acos(s))) << i;
  }
  auto degrees = [](int ratio) { return float(float(std::atan(double(ratio))) * float(180 / 3.14159265358979323846)); };
  int start = 0;
  for (int k = 0; k < 1000; k++) {
    // Block k covers the ratios from k + 1 to k + 2 with a thousand entries per degree, but at
    // least one. Block 0 runs from 45 to 63.4349 degrees and has 18'434 entries; far out, where
    // the angle hardly changes, one is left.
    int size = std::max(1, int(1000 * (double(degrees(k + 2)) - degrees(k + 1))));
    ASSERT_EQ(LUTAtan2::_arySize[k], size) << k;
    ASSERT_EQ(LUTAtan2::_startIdx[k], start) << k;
    for (int j = 0; j < size; j++)
      ASSERT_EQ(LUTAtan2::_tblTbl[start + j], entry(std::atan(double(float(k + 1 + double(j) / size)))))
          << k << " " << j;
    start += size;
  }
  // The blocks fill 45'412 places, and the closing index lies one beyond that sum. The last entry
  // is pi / 4 again, although the entries before it are close to pi / 2.
  EXPECT_EQ(start + 1, 45'413);
  EXPECT_EQ(LUTAtan2::_startIdx[1000], 45'413);
  EXPECT_EQ(LUTAtan2::_tblTbl.back(), 785'398);
  EXPECT_EQ(PrimerLUT::GetPrimer(-1), 9'973);
  // The index is cut to 32 bits, so this reads number 5, counted from 0: 2, 3, 5, 7, 11, 13.
  EXPECT_EQ(PrimerLUT::GetPrimer((int64_t(1) << 32) + 5), 13);
}

TEST(FixedPoint, AnglesReadTheStepBelow) {
  EXPECT_EQ(LMath::Sin(LMath::PIHalf), Raw(999'999));
  EXPECT_EQ(LMath::Sin(-LMath::PIHalf), -1);
  EXPECT_EQ(LMath::Sin(Raw(523'599)), Raw(499'244));
  // Just below zero the angle goes down to step -1 of the table, 2 pi / 7200 = 0.000872, and not
  // to step 0.
  EXPECT_EQ(LMath::Sin(Raw(-1)), Raw(-872));
  // 1000 radians are 159 whole turns and 0.15494 of another; 7200 times that is 1115.6, cut to
  // 1115.
  EXPECT_EQ(LMath::_GetIdx(1000), 1115);
  // Here the steps are 500 millionths wide and cut toward zero: -400 still reads the middle entry
  // and -500 the one after it. Arguments beyond the range, such as -3, are held at its end.
  EXPECT_EQ(LMath::Acos(Raw(-400)), Raw(1'570'796));
  EXPECT_EQ(LMath::Acos(Raw(-500)), Raw(1'571'296));
  EXPECT_EQ(LMath::Acos(-3), Raw(3'141'592));
  EXPECT_EQ(LMath::Acos(LFloat::MaxValue), LMath::Acos(0));  // wraps, and stays inside the table

  // The zero vector has angle 0. With x 999 times as large as y the angle is still 1'001
  // millionths, at 1000 times it is 0.
  struct {
    int y, x;
    int64_t raw;
  } cases[] = {{0, 0, 0},         {0, -1, 3'141'593}, {1, 0, 1'570'796},    {1, 1, 785'398},
               {1, 2, 463'648},   {2, 1, 1'107'148},  {-1, -1, -2'356'194}, {1, -1, 2'356'194},
               {-3, 4, -643'514}, {3, -4, 2'498'078}, {1, 999, 1'001},      {1, 1000, 0}};
  for (auto [y, x, raw] : cases) EXPECT_EQ(LMath::Atan2(y, x), Raw(raw)) << y << "/" << x;

  // An ordinary quotient; only where the cosine vanishes there is no tangent.
  EXPECT_NEAR(LMath::Tan(1).ToDouble(), std::tan(1.0), 0.01);
  EXPECT_LT(LMath::Tan(2), 0);
  // Dividing by a cosine of 0 would give 0 by the rule for LFloat, so this result needs a case of
  // its own.
  EXPECT_EQ(LMath::Tan(Raw(1'570'797)), LFloat::MaxValue);
}

TEST(FixedPoint, VectorsKeep32BitsWhereAFractionScalesThem) {
  // The raw 3'000'000'000 doesn't fit into 32 signed bits and loses 2^32. Components scaled by an
  // LFloat must therefore stay within about 2147 either way; a whole factor has no such limit.
  EXPECT_EQ((LVector2(3000, 0) * LFloat(1)).x, Raw(-1'294'967'296));
  EXPECT_EQ((LVector2(3000, 0) * 1).x, 3000);
  EXPECT_EQ(LVector2(5, 0) / LFloat(0), LVector2::zero);
  EXPECT_EQ(LVector2(3, 4).Magnitude(), 5);
  EXPECT_EQ(LVector2(1, 1).Normalized(), LVector2::Raw(707'107, 707'107));
  EXPECT_EQ(LVector3(1, 2, 2).Normalized(), LVector3::Raw(333'333, 666'666, 666'666));
  EXPECT_EQ(LVector2::zero.Normalized(), LVector2::zero);
  // The parameter isn't held to the range from 0 to 1; 2 goes on to twice the distance.
  EXPECT_EQ(LVector2::Lerp({0, 0}, {10, 0}, 2), LVector2(20, 0));
  EXPECT_EQ(LVector2::Angle({1, 0}, {1, 1}), Raw(45'008'642));
  EXPECT_EQ(LVector2::Angle({1, 0}, {0, 0}), Raw(89'999'982));
  EXPECT_EQ(LVector2(1, 0).Rotate(90), LVector2::Raw(872, 999'999));
  // The static Rotate counts quarter turns, and 1 turns clockwise; the member above takes degrees,
  // and 90 turns the other way.
  EXPECT_EQ(LVector2::Rotate({1, 2}, 1), LVector2(2, -1));
  // The angle is measured from straight up, and left is negative.
  EXPECT_EQ(ToDeg({0, -1}), Raw(179'999'982));
  EXPECT_EQ(ToDeg({-1, 0}), Raw(-90'000'021));
  EXPECT_THROW(LVector2(1, 2)[2], std::out_of_range);
  EXPECT_EQ(LVector2(-1.5_lf, Raw(-1)).ToString(), "(-1.5,-0.000001)");
  EXPECT_EQ(LVector2(1, 2).GetHashCode(), 977'864'128);
  EXPECT_EQ(LVector3Int(1, 2, 3).GetHashCode(), 805'306'401);
  // The minus sign doesn't count among the three digits. In hexadecimal a negative number shows
  // all its 32 bits, whatever width was asked for.
  EXPECT_EQ(LVector3Int(7, -20, 1234).ToString("D3"), "(007, -020, 1234)");
  EXPECT_EQ(LVector3Int(10, -1, 0).ToString("X4"), "(000A, FFFFFFFF, 0000)");
}

// Since each product is cut to whole millionths, the same formula grouped otherwise can end in
// other digits; the raw values hold the grouping fast. At 0 and 1 the end points must come out
// exactly.
TEST(FixedPoint, CurvesCutEveryProduct) {
  LVector2 a{Raw(1'234'567), Raw(-5'000'003)}, b{Raw(-7'654'321), Raw(999'999)}, c{Raw(3'000'001), Raw(2'500'000)},
      d{Raw(-1), Raw(7'777'777)};
  EXPECT_EQ(Bezier::CalculateCubicBezierPoint(0, a, b, c), a);
  EXPECT_EQ(Bezier::CalculateCubicBezierPoint(1, a, b, c, d), d);
  LFloat third = Raw(333'333);
  EXPECT_EQ(Bezier::CalculateCubicBezierPoint(third, a, b, c), (LVector2{Raw(-2'519'890), Raw(-1'500'005)}));
  EXPECT_EQ(Bezier::CalculateCubicBezierPoint(third, a, b, c, d), (LVector2{Raw(-2'369'457), Raw(-193'423)}));
}

TEST(FixedPoint, RectanglesExcludeTheirMaximumEdges) {
  LRect r(0, 0, 2, 1);
  EXPECT_TRUE(r.Contains({1.999999_lf, 0}));
  EXPECT_FALSE(r.Contains({2, 0.5_lf}));
  EXPECT_FALSE(LRect(0, 0, 2, 2).Overlaps({2, 0, 2, 2}));
  // This rectangle has its maximum below its minimum. It overlaps only when the last argument
  // allows for such inverted sides.
  EXPECT_FALSE(LRect(0, 0, 2, 2).Overlaps(LRect::MinMaxRect(2, 2, 0, 0)));
  EXPECT_TRUE(LRect(0, 0, 2, 2).Overlaps(LRect::MinMaxRect(2, 2, 0, 0), true));
  r = {0, 0, 3, 3};
  // Moving the centre keeps the size of 3, so the edges lie 1.5 to either side of 5, and the ray
  // from x = 0 meets the first at 3.5.
  r.SetCenter({5, 5});
  EXPECT_EQ(r, LRect::MinMaxRect(3.5_lf, 3.5_lf, 6.5_lf, 6.5_lf));
  LFloat distance;
  EXPECT_TRUE(r.IntersectRay({0, 5}, {1, 0}, distance));
  EXPECT_EQ(distance, 3.5_lf);
  EXPECT_FALSE(r.IntersectRay({0, 5}, {-1, 0}, distance));
}

TEST(FixedPoint, QuaternionsTurnDirections) {
  auto turn = [](LFloat degrees) { return LQuaternion::AngleAxis(degrees, LVector3::forward) * LVector3::right; };
  EXPECT_EQ(turn(0), LVector3::right);
  // The half angle of 45 degrees is read one table step of 0.05 too low. Doubled, the turn falls
  // 0.1 degrees short, and the cosine of 89.9 degrees is about 0.001745.
  EXPECT_EQ(turn(90), LVector3::Raw(1'747, 999'997, 0));
  EXPECT_EQ(turn(-45), LVector3::Raw(707'108, -707'105, 0));
  EXPECT_EQ(turn(180), LVector3::Raw(-999'996, 1'743, 0));
  EXPECT_EQ((LQuaternion{0, 0, 1, 0}) * (LQuaternion{0, 0, 1, 0}), (LQuaternion{0, 0, 0, -1}));

  EXPECT_EQ(LQuaternion::LookRotation({0, 0, 0}), LQuaternion::identity);
  for (LVector3 euler : {LVector3(30, 0, 0), LVector3(0, 200, 0), LVector3(0, 0, 300), LVector3(40, 50, 60)}) {
    LVector3 back = LQuaternion::Euler(euler).EulerAngles();
    for (int i = 0; i < 3; i++) EXPECT_NEAR(back[i].ToDouble(), euler[i].ToDouble(), 0.3) << euler.ToString();
  }
  LQuaternion a = LQuaternion::Euler({0, 0, 10}), b = LQuaternion::Euler({0, 0, 70});
  EXPECT_NEAR(LQuaternion::Slerp(a, b, LFloat::half).EulerAngles().z.ToDouble(), 40, 0.2);
  EXPECT_NEAR(LQuaternion::RotateTowards(a, b, 15).EulerAngles().z.ToDouble(), 25, 0.3);
}

TEST(FixedPoint, TheSameSeedDrawsTheSameNumbers) {
  // The generator is shared by the whole program, so its state is kept here and restored in the
  // last line.
  Random fresh = LRandom::_i;
  LRandom::_i = Random(3274);
  for (int expected : {8615, 8484, 1897, 5710}) EXPECT_EQ(LRandom::Range(0, 10000), expected);

  auto draws = [](auto min, auto max) {
    // Each call seeds anew, so its three numbers depend only on the bounds. Swapped bounds draw
    // the same, and -50 to 50 gives the numbers of 0 to 100 less 50.
    LRandom::SetSeed(123456);
    return std::array{LRandom::Range(min, max), LRandom::Range(min, max), LRandom::Range(min, max)};
  };
  EXPECT_EQ(draws(0, 100), (std::array{49, 74, 94}));
  EXPECT_EQ(draws(100, 0), (std::array{49, 74, 94}));
  EXPECT_EQ(draws(-50, 50), (std::array{-1, 24, 44}));
  EXPECT_EQ(draws(LFloat(0), LFloat(1)), (std::array{0.789949_lf, 0.814074_lf, 0.227094_lf}));
  uint64_t state = LRandom::_i.randSeed;
  // An empty range returns its bound without drawing. A range with a single possible value does
  // draw, and that shifts all later numbers.
  EXPECT_EQ(LRandom::Range(5, 5), 5);
  EXPECT_EQ(LRandom::_i.randSeed, state);
  EXPECT_EQ(LRandom::Range(3u, 4u), 3u);
  EXPECT_NE(LRandom::_i.randSeed, state);
  LRandom::_i = fresh;
}

TEST(LMath, WholeNumbersStayExactAndNoAngleLeavesItsTable) {
  EXPECT_EQ(LMath::ToLFloat(1075)._val, 1'075'000'000);
  EXPECT_EQ(LMath::Atan2(10'000'000L, 5'000'000L), LMath::Atan2(LFloat(2), LFloat(1)));
  // As a raw value times a million, 10'000'000 would pass 2^63, yet the angle must be that of the
  // ratio 2 to 1.
  EXPECT_EQ(LMath::Atan2(LFloat(10'000'000), LFloat(5'000'000)), LMath::Atan2(LFloat(2), LFloat(1)));
  // The minimum has no positive counterpart in 64 bits, so taking its absolute value the plain way
  // would fail.
  EXPECT_EQ(LMath::Atan2(INT64_MIN, int64_t(1)), -LMath::PIHalf);
}
