// A game that is built on a new Linux would ask for its new versions of these two, and not start on an older one.
// All else that it needs is there since glibc 2.34, and the old versions compute the same.
#ifdef __x86_64__
#define FIRST "GLIBC_2.2.5"
#else
#define FIRST "GLIBC_2.17"
#endif

__asm__(".symver first_fmod, fmod@" FIRST);
__asm__(".symver first_fmodf, fmodf@" FIRST);

double first_fmod(double, double);
float first_fmodf(float, float);

double __wrap_fmod(double x, double y) { return first_fmod(x, y); }
float __wrap_fmodf(float x, float y) { return first_fmodf(x, y); }
