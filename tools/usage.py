"""Reads the command lines of the tools: --help prints a tool's documentation, and a wrong argument ends it with its usage."""
import argparse


def arguments(documentation):
    """Without further arguments, none is allowed."""
    return argparse.ArgumentParser(description=documentation, formatter_class=argparse.RawDescriptionHelpFormatter)
