#!/usr/bin/env python3
"""Calls functions of setup.sh in a folder of their own, with a compiler that only notes its calls."""
import os
import pathlib
import subprocess
import tempfile
import unittest

ROOT = pathlib.Path(__file__).resolve().parent.parent


class Setup(unittest.TestCase):
    def setUp(self):
        self.folder = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        self.header = self.folder / "cmake_pch.hxx.pch"
        self.calls = self.folder / "calls"
        self.calls.touch()

    def drop_outdated_headers(self, accepts):
        compiler = self.folder / "clang++-19"
        compiler.write_text(f"#!/bin/sh\necho called >>'{self.calls}'\n{'true' if accepts else 'false'}\n")
        compiler.chmod(0o755)
        subprocess.run(["bash", "-euo", "pipefail", "-c", 'source "$0/tools/setup.sh"; drop_outdated_headers "$1"', ROOT,
                        self.folder], env={**os.environ, "PATH": f"{self.folder}:{os.environ['PATH']}"}, check=True)
        return len(self.calls.read_text().splitlines())

    @unittest.skipUnless(os.path.exists("/var/lib/dpkg/status"), "only Debian tells when its headers have changed")
    def test_precompiled_headers_are_checked_once_after_each_change_of_the_system(self):
        self.header.touch()
        os.utime(self.header, (0, 0))
        self.assertEqual(self.drop_outdated_headers(accepts=True), 1)
        self.assertEqual(self.drop_outdated_headers(accepts=True), 1)
        self.assertTrue(self.header.exists())

        os.utime(self.folder / "headers-checked", (0, 0))
        self.assertEqual(self.drop_outdated_headers(accepts=False), 2)
        self.assertFalse(self.header.exists())


if __name__ == "__main__":
    unittest.main()
